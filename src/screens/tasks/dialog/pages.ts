import type { PageList } from '~/page-framework/pages/PageList';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { hostPage } from '~/components/root/hostPage';
import { TaskFieldForceChecker } from '../required/TaskFieldForceChecker';
import { TaskUtils } from '../TaskUtils';

export const pages: PageList = {
  makers: {
    'edit-task': () =>
      Object.assign(
        hostPage({
          id: 'edit-task',
          weight: 35,
          load: async () => (await import('./drawEditTaskPage')).drawEditTaskPage,
        }),
        {
          getProjectEntryId: async () =>
            (await TaskUtils.getTaskById(RouteCommander.getKey('task-id')))?.projectId ||
            RouteCommander.getKey('sw-root'),
        },
      ),
  },
  services: [TaskFieldForceChecker],
};
