import { Broadcast } from '~/kernel/base/Broadcast';
import { Navigation } from '~/page-framework/pages/Navigation';
import { RemarksFiltersEvents } from '~/vocabulary/events/pages/RemarksFiltersEvents';
import { TaskFiltersStore } from '../../tasks/filters/TaskFiltersStore';
import { BasePushAction } from './BasePushAction';

/** The app has just come to the foreground, and may still be opening the page on which it was left. */
const OPEN_AFTER_MS = 600;

class OpenPlanPushAction extends BasePushAction {
  readonly name = 'open_plan';

  protected open({ planId }: { planId?: string }): void {
    if (planId) Navigation.switchPage('editor', { pl: planId });
  }
}

class OpenTaskPushAction extends BasePushAction {
  readonly name = 'open_task';

  protected open({ taskId }: { taskId?: string }): void {
    if (taskId) setTimeout(() => Navigation.switchPage('edit-task', { 'task-id': taskId }), OPEN_AFTER_MS);
  }
}

class OpenTaskFilterPushAction extends BasePushAction {
  readonly name = 'open_task_filter';

  protected open({ projectId, ...filters }: { projectId?: string }): void {
    if (!projectId) return;
    setTimeout(() => {
      TaskFiltersStore.setFiltersByValues(filters);
      // The list of this project may be open already: then the address does not change.
      Broadcast.trig(RemarksFiltersEvents.onChanged);
      Navigation.switchPage('project-remarks', { pj: projectId });
    }, OPEN_AFTER_MS);
  }
}

export const pushActions: readonly BasePushAction[] = [
  new OpenPlanPushAction(),
  new OpenTaskPushAction(),
  new OpenTaskFilterPushAction(),
];
