import { observer } from 'mobx-react-lite';
import { DialogContentLayout } from '~/components/dialogs/DialogContentLayout';
import type { TaskTabProps } from '../TaskTabProps';
import type { TaskFilesFlatSelectionPresenter } from './TaskFilesFlatSelectionPresenter';

interface Props extends TaskTabProps {
  presenter: TaskFilesFlatSelectionPresenter;
}

export const FilesTab = observer(({ presenter: _presenter, ...frame }: Props) => <DialogContentLayout {...frame} />);
