import { observer } from 'mobx-react-lite';
import { DialogContentLayout } from '~/components/dialogs/DialogContentLayout';
import type { TaskTabProps } from '../TaskTabProps';
import type { TaskCommentFlatSelectionPresenter } from './TaskCommentFlatSelectionPresenter';

interface Props extends TaskTabProps {
  presenter: TaskCommentFlatSelectionPresenter;
}

export const CommentsTab = observer(({ presenter: _presenter, ...frame }: Props) => <DialogContentLayout {...frame} />);
