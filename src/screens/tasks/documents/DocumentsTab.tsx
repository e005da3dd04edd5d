import { observer } from 'mobx-react-lite';
import { DialogContentLayout } from '~/components/dialogs/DialogContentLayout';
import type { TaskTabProps } from '../TaskTabProps';
import type { TaskDocumentLazySelectionPresenter } from './TaskDocumentLazySelectionPresenter';

interface Props extends TaskTabProps {
  presenter: TaskDocumentLazySelectionPresenter;
}

export const DocumentsTab = observer(({ presenter: _presenter, ...frame }: Props) => (
  <DialogContentLayout {...frame} />
));
