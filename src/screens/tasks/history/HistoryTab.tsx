import { observer } from 'mobx-react-lite';
import { useOnline } from '~/server/session/useOnline';
import { DialogContentLayout } from '~/components/dialogs/parts/DialogContentLayout';
import { EmptyList } from '~/components/lists/EmptyList';
import { RowsState } from '../rows/RowsState';
import type { TaskTabProps } from '../TaskTabProps';
import { HistoryList } from './HistoryList';
import type { TaskActivityModule } from './TaskActivityModule';
import { words } from './words';

interface Props extends TaskTabProps {
  presenter: TaskActivityModule;
}

/** What has happened to the task. */
export const HistoryTab = observer(({ presenter, ...frame }: Props) => {
  const { activities } = presenter;
  const isOnline = useOnline();

  function draw() {
    if (!isOnline) return <EmptyList title={words.text('activity.notEnabled')} />;
    if (activities.length) return <HistoryList activities={activities} />;
    return <RowsState presenter={presenter} emptyList={<EmptyList title={words.text('activity.empty')} />} />;
  }

  return <DialogContentLayout {...frame} isFixedContentHeight content={draw()} />;
});
