import { notify } from '~/kernel/ports/notify';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import { findKnownProject } from '~/page-framework/project/findKnownProject';
import { loadScreen } from '~/components/root/loadScreen';
import { PolicyType } from '~/vocabulary/PolicyType';
import { TaskCreationLauncher } from './TaskCreationLauncher';
import { words } from './words';

/** Lets the user note a new task in the current project. */
export function createTaskQuickly(): void {
  if (!Acl.hasAccessByEntity(PolicyType.task_create)) return notify('error', words.key('edit-task.noAccessCreate'));
  // A link from outside may open another project under the dialog.
  const projectId = ApplicationState.currentProjectId;
  loadScreen(
    () => import('./drawShortTaskDialog'),
    ({ drawShortTaskDialog }) =>
      drawShortTaskDialog().showModal({
        projectId,
        onCreate: (task) => TaskCreationLauncher({ initData: { task }, projectId, isOpenTask: false }),
        onCreateAndOpen: (task) => TaskCreationLauncher({ initData: { task }, projectId }),
        getCurrentAncestry: () => PathUtils.getEntityPath(findKnownProject(projectId)),
      }),
    () => {},
  );
}
