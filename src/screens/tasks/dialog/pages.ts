import type { PageList } from '~/page-framework/pages/PageList';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { hostPage } from '~/components/root/hostPage';
import { ArchivedPlaceNotice } from '../create/ArchivedPlaceNotice';
import { CommentDrafts } from '../comments/CommentDrafts';
import { TaskFieldForceChecker } from '../required/TaskFieldForceChecker';
import { TaskUtils } from '../TaskUtils';

const getTaskId = () => RouteCommander.getKey('task-id');

export const pages: PageList = {
  makers: {
    'edit-task': () =>
      Object.assign(
        hostPage({
          id: 'edit-task',
          viewId: 'edit-task/index',
          weight: 35,
          load: async () => (await import('./drawEditTaskPage')).drawEditTaskPage,
        }),
        {
          getProjectEntryId: async () =>
            (await TaskUtils.getProjectIdByTaskId(getTaskId())) || RouteCommander.getKey('sw-root'),
          getAclEntryId: async () => {
            const task = await TaskUtils.getTaskById(getTaskId());
            return task?.planId || task?.projectId || RouteCommander.getKey('sw-root');
          },
        },
      ),
  },
  services: [ArchivedPlaceNotice, CommentDrafts, TaskFieldForceChecker],
};
