import { confirmAction } from '~/kernel/ports/confirmAction';
import { notify } from '~/kernel/ports/notify';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { tryAction } from '~/server/rest/failures/tryAction';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Acl } from '~/access/Acl';
import type { Plan } from '~/entities/plan/Plan';
import type { Sheet } from '~/entities/sheet/Sheet';
import { addressOf } from '~/page-framework/router/addressOf';
import { canOpenPlan } from '~/viewer/offline/canOpenPlan';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import type { IssueDialogViewModel } from './IssueDialogViewModel';
import { PlanVisits } from './PlanVisits';
import { words } from './words';

/**
 * Who moves a pin means the floor that it stood on. In a new version of the drawing, that is another sheet with the
 * same name; the pages of a scan may all have one name.
 */
async function findFloor(plan: Plan, formerSheetId?: string): Promise<Sheet | undefined> {
  const sheets = DomainContextProvider.queryByType(ObjectType.SHEET);
  const former = await sheets.getById(formerSheetId);
  if (!former) return undefined;
  const ofPlan = await sheets.getByParentPath(PathUtils.getEntityPath(plan));
  const [namesake, another] = ofPlan.filter(({ name }) => name === former.name);
  return ofPlan.find(({ id }) => id === former.id) ?? (another ? undefined : namesake);
}

/** The task's place on a plan. The plan editor pins it there. */
export const IssuePlanActions = {
  onApplyPlan: (dialog: IssueDialogViewModel, ids: readonly string[]): Promise<boolean> =>
    tryAction(async () => {
      const { opening, task } = dialog;
      const plan = await DomainContextProvider.queryByType(ObjectType.PLAN).getById(ids[0]);
      if (!plan || !task || dialog.task?.id !== task.id) return;
      if (!canOpenPlan(plan)) return notify('error', 'project.psd.inProgress');
      if (!Acl.hasAccessByEntity(PolicyType.plan_read, plan)) return notify('error', 'project.access.no-read');
      const sheet = await findFloor(plan, opening?.formerSheetId);
      if (dialog.task?.id !== task.id) return;
      const place = { pl: plan.id, ...(sheet && { st: sheet.id }) };
      PlanVisits.open(dialog, addressOf('editor', { ...place, 'bind-task': task.id }));
    }),

  onOpenPlanEditor(dialog: IssueDialogViewModel, plan: Plan): void {
    const { task } = dialog;
    if (task) PlanVisits.open(dialog, addressOf('editor', { pl: plan.id, st: task.parentId, 'task-id': task.id }));
  },

  /**
   * Keeps the task in its project. The plan field empties with the server's event. Asks first: the button is beside the
   * one that opens the plan, and nobody can restore the exact place.
   */
  onRemovePlan: (dialog: IssueDialogViewModel): Promise<boolean> =>
    tryAction(async () => {
      const { opening, task } = dialog;
      if (!(await confirmAction(words.key('issueDialog.takeOffPlan')))) return;
      const project = await DomainContextProvider.queryByType(ObjectType.PROJECT).getById(task?.projectId);
      if (!opening || !task || !project) return;
      opening.formerSheetId = task.parentId;
      await DomainContextProvider.controllerByType(ObjectType.TASK).removeTaskFromSheet(task, project);
    }, words.key('issueDialog.error.update')),
};
