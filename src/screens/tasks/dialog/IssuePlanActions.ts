import { onEvents } from '~/kernel/base/onEvents';
import { notify } from '~/kernel/ports/notify';
import { tryAction } from '~/server/rest/failures/tryAction';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Acl } from '~/access/Acl';
import type { Plan } from '~/entities/plan/Plan';
import { PlanStatus } from '~/entities/plan/PlanStatus';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { addressOf } from '~/page-framework/router/addressOf';
import { Route } from '~/page-framework/router/Route';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import type { IssueDialogViewModel } from './IssueDialogViewModel';
import { words } from './words';

const EDITOR = addressOf('editor');

/** Hides the dialog while the plan editor is open. It returns with the address below it, whichever way the user goes back. */
function openPlanEditor(dialog: IssueDialogViewModel, address: string): void {
  const { openingNumber } = dialog;
  const addressBelow = Route.location();
  const editor = PageInstanceStorage.requirePage('editor');
  const isEditorBelow = editor.shown;
  dialog.hide();
  Route.pushState(address);
  // A page that is shown already is not switched to.
  if (isEditorBelow) editor.onSwitchEnd(true);
  editor.setOnClose(() => Route.pushState(addressBelow));

  const stop = onEvents(RouteEvents.changed, (next) => {
    if (next !== addressBelow && next.startsWith(EDITOR)) return;
    stop();
    editor.setOnClose();
    if (openingNumber !== dialog.openingNumber) return;
    if (next === addressBelow) dialog.open();
    // A link to the task has opened it again already.
    else if (!dialog.isOpen) dialog.dismiss();
  });
}

/** The task's place on a plan. The plan editor pins it there. */
export const IssuePlanActions = {
  onApplyPlan: (dialog: IssueDialogViewModel, ids: readonly string[]): Promise<boolean> =>
    tryAction(async () => {
      const { task } = dialog;
      const plan = await DomainContextProvider.queryByType(ObjectType.PLAN).getById(ids[0]);
      if (!plan || !task || dialog.task?.id !== task.id) return;
      if (plan.status !== PlanStatus.NORMAL) return notify('error', 'project.psd.inProgress');
      if (!Acl.hasAccessByEntity(PolicyType.plan_read, plan)) return notify('error', 'project.access.no-read');
      openPlanEditor(dialog, addressOf('editor', { pl: plan.id, 'bind-task': task.id }));
    }),

  onOpenPlanEditor(dialog: IssueDialogViewModel, plan: Plan): void {
    const { task } = dialog;
    if (task) openPlanEditor(dialog, addressOf('editor', { pl: plan.id, st: task.parentId, 'task-id': task.id }));
  },

  /** Keeps the task in its project. The plan field empties with the server's event. */
  onRemovePlan: (dialog: IssueDialogViewModel): Promise<boolean> =>
    tryAction(async () => {
      const { task } = dialog;
      const project = await DomainContextProvider.queryByType(ObjectType.PROJECT).getById(task?.projectId);
      if (!task || !project) return;
      await DomainContextProvider.controllerByType(ObjectType.TASK).removeTaskFromSheet(task, project);
    }, words.key('issueDialog.error.update')),
};
