import { notify } from '~/kernel/ports/notify';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { Acl } from '~/access/Acl';
import { findKnownProject } from '~/page-framework/project/findKnownProject';
import { loadScreen } from '~/components/root/loadScreen';
import { PolicyType } from '~/vocabulary/PolicyType';
import { TaskCreationLauncher } from './TaskCreationLauncher';
import { words } from './words';

/** Lets the user note a new task in the current project. */
export function createTaskQuickly(): void {
  if (!Acl.hasAccessByEntity(PolicyType.task_create)) return notify('error', words.key('edit-task.noAccessCreate'));
  loadScreen(
    () => import('./drawShortTaskDialog'),
    ({ drawShortTaskDialog }) =>
      drawShortTaskDialog().showModal({
        onCreate: (task) => TaskCreationLauncher({ initData: { task }, isOpenTask: false }),
        onCreateAndOpen: (task) => TaskCreationLauncher({ initData: { task } }),
        getCurrentAncestry: () => PathUtils.getEntityPath(findKnownProject()),
      }),
    () => {},
  );
}
