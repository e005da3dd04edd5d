import { observer } from 'mobx-react-lite';
import { DialogContentLayout } from '~/components/dialogs/DialogContentLayout';
import type { TaskTabProps } from '../TaskTabProps';
import type { TaskActivityModule } from './TaskActivityModule';

interface Props extends TaskTabProps {
  presenter: TaskActivityModule;
}

export const HistoryTab = observer(({ presenter: _presenter, ...frame }: Props) => <DialogContentLayout {...frame} />);
