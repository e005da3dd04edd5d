import { runInAction } from 'mobx';
import { onEvents } from '~/kernel/base/onEvents';
import { whileShown } from '~/kernel/base/whileShown';
import { BackPageClass } from '~/page-framework/pages/BackPageClass';
import { Navigation } from '~/page-framework/pages/Navigation';
import { Route } from '~/page-framework/router/Route';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import type { DrawScreen } from '~/components/root/hostPage';
import type { Task } from '~/entities/task/Task';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { drawIssueDialog } from './drawIssueDialog';

/** The page that an address such as "/edit-task/task-id=1" opens. It shows nothing but the task dialog. */
export const drawEditTaskPage: DrawScreen = () => {
  const backs = new BackPageClass('edit-task');
  const dialog = drawIssueDialog();

  const setOnOwnPage = (isOn: boolean) => runInAction(() => (dialog.isOnOwnPage = isOn));
  const leave = (task: Task | null) => Route.pushState(backs.getBackPathByItem(task) || backs.DEFAULT_BACK_PATH);

  function show(): void {
    // A change of the language also draws the page again while it slides out.
    if (Route.getFieldValueByIndex(0) !== 'edit-task') return;
    const taskId = RouteCommander.getKey('task-id') ?? '';
    if (dialog.shownId !== taskId) {
      dialog.showDialog();
      // After a reload the photo is open again, and the dialog would cover it.
      if (RouteCommander.isExist('task-attach')) dialog.hide();
      void dialog.initData(taskId, { onClose: leave });
      return;
    }
    // The dialog may have been opened over another page, which this one has replaced.
    dialog.initParams({ onClose: leave });
    // The user comes back from a page that the dialog has opened.
    if (!dialog.isOpen) dialog.open();
  }

  /** An address that opens no page leaves this one, which is empty: the dialog closes when the address changes. */
  function leaveEmptyPage(): void {
    const isLeft = Navigation.getCurrentPage()?.id !== 'edit-task';
    if (!isLeft && Route.getFieldValueByIndex(0) !== 'edit-task') leave(null);
  }

  return {
    ...whileShown(() => {
      setOnOwnPage(true);
      show();
      // A page without an address of its own is opened only after this event.
      return [onEvents(RouteEvents.changed, () => queueMicrotask(leaveEmptyPage)), () => setOnOwnPage(false)];
    }),
    onRouteChanged: show,
    onSwitchEnd: (isIn) => {
      if (isIn) backs.setBacks(['editor']);
    },
  };
};
