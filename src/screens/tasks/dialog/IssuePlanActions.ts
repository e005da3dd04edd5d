import { notify } from '~/kernel/ports/notify';
import { tryAction } from '~/server/rest/failures/tryAction';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Acl } from '~/access/Acl';
import type { Plan } from '~/entities/plan/Plan';
import { addressOf } from '~/page-framework/router/addressOf';
import { canOpenPlan } from '~/viewer/offline/canOpenPlan';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import type { IssueDialogViewModel } from './IssueDialogViewModel';
import { PlanVisits } from './PlanVisits';
import { words } from './words';

/** The task's place on a plan. The plan editor pins it there. */
export const IssuePlanActions = {
  onApplyPlan: (dialog: IssueDialogViewModel, ids: readonly string[]): Promise<boolean> =>
    tryAction(async () => {
      const { opening, task } = dialog;
      const plan = await DomainContextProvider.queryByType(ObjectType.PLAN).getById(ids[0]);
      if (!plan || !task || dialog.task?.id !== task.id) return;
      if (!canOpenPlan(plan)) return notify('error', 'project.psd.inProgress');
      if (!Acl.hasAccessByEntity(PolicyType.plan_read, plan)) return notify('error', 'project.access.no-read');
      // Who moves a pin on a plan of many floors, which look alike, means the floor that it stood on.
      const former = opening?.formerPlace;
      const place = former?.pl === plan.id ? former : { pl: plan.id };
      PlanVisits.open(dialog, addressOf('editor', { ...place, 'bind-task': task.id }));
    }),

  onOpenPlanEditor(dialog: IssueDialogViewModel, plan: Plan): void {
    const { task } = dialog;
    if (task) PlanVisits.open(dialog, addressOf('editor', { pl: plan.id, st: task.parentId, 'task-id': task.id }));
  },

  /** Keeps the task in its project. The plan field empties with the server's event. */
  onRemovePlan: (dialog: IssueDialogViewModel): Promise<boolean> =>
    tryAction(async () => {
      const { opening, task } = dialog;
      const project = await DomainContextProvider.queryByType(ObjectType.PROJECT).getById(task?.projectId);
      if (!opening || !task || !project) return;
      opening.formerPlace = { pl: task.planId, st: task.parentId };
      await DomainContextProvider.controllerByType(ObjectType.TASK).removeTaskFromSheet(task, project);
    }, words.key('issueDialog.error.update')),
};
