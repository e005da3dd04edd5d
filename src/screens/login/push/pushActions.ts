import { Broadcast } from '~/kernel/base/Broadcast';
import { CurrentUser } from '~/server/session/CurrentUser';
import { Navigation } from '~/page-framework/pages/Navigation';
import { PageDialogs } from '~/page-framework/pages/PageDialogs';
import { addressOf } from '~/page-framework/router/addressOf';
import type { RouteArguments } from '~/page-framework/router/RouteCommander';
import { OpenAppByUrlEvents } from '~/vocabulary/events/pages/OpenAppByUrlEvents';
import { RemarksFiltersEvents } from '~/vocabulary/events/pages/RemarksFiltersEvents';
import type { PageId } from '~/vocabulary/PageId';
import { TaskFiltersStore } from '../../tasks/filters/TaskFiltersStore';
import { BasePushAction } from './BasePushAction';

/** The app has just come to the foreground, and may still be opening the page on which it was left. */
const OPEN_AFTER_MS = 600;

/**
 * Whoever has to log in first gets to the page afterwards, as with a link. `prepare` is for a user who is logged in: it
 * sets his filters.
 */
async function openPage(pageId: PageId, args: RouteArguments, prepare?: () => void): Promise<void> {
  const isLoggedIn = CurrentUser.isLoggedIn();
  if (isLoggedIn) {
    if (!(await PageDialogs.closeAll())) return;
    prepare?.();
    Navigation.switchPage(pageId, args);
  }
  Broadcast.trig(OpenAppByUrlEvents.onOpen, { url: addressOf(pageId, args), pageId, pushed: isLoggedIn });
}

class OpenPlanPushAction extends BasePushAction {
  readonly name = 'open_plan';

  protected open({ planId }: { planId?: string }): void {
    if (planId) void openPage('editor', { pl: planId });
  }
}

class OpenTaskPushAction extends BasePushAction {
  readonly name = 'open_task';

  protected open({ taskId }: { taskId?: string }): void {
    if (taskId) setTimeout(() => void openPage('edit-task', { 'task-id': taskId }), OPEN_AFTER_MS);
  }
}

class OpenTaskFilterPushAction extends BasePushAction {
  readonly name = 'open_task_filter';

  protected open({ projectId, ...filters }: { projectId?: string }): void {
    if (!projectId) return;
    const filter = () => {
      TaskFiltersStore.setFiltersByValues(filters);
      // The list of this project may be open already: then the address does not change.
      Broadcast.trig(RemarksFiltersEvents.onChanged);
    };
    setTimeout(() => void openPage('project-remarks', { pj: projectId }, filter), OPEN_AFTER_MS);
  }
}

export const pushActions: readonly BasePushAction[] = [
  new OpenPlanPushAction(),
  new OpenTaskPushAction(),
  new OpenTaskFilterPushAction(),
];
