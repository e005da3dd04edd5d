import { notify } from '~/kernel/ports/notify';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import { findKnownProject } from '~/page-framework/project/findKnownProject';
import { loadScreen } from '~/components/root/loadScreen';
import { PolicyType } from '~/vocabulary/PolicyType';
import { type NewTask, TaskCreationLauncher } from './TaskCreationLauncher';
import { words } from './words';

/** Lets the user note a new task in the current project. `showNew` has the list behind it show new tasks. */
export function createTaskQuickly(showNew: () => void): void {
  if (!Acl.hasAccessByEntity(PolicyType.task_create)) return notify('error', words.key('edit-task.noAccessCreate'));
  // A link from outside may open another project under the dialog.
  const projectId = ApplicationState.currentProjectId;
  async function launch(task: NewTask, isOpenTask: boolean): Promise<boolean> {
    const isCreated = await TaskCreationLauncher({ initData: { task }, projectId, isOpenTask });
    if (isCreated) showNew();
    return isCreated;
  }
  loadScreen(
    () => import('./drawShortTaskDialog'),
    ({ drawShortTaskDialog }) =>
      drawShortTaskDialog().showModal({
        projectId,
        onCreate: (task) => launch(task, false),
        onCreateAndOpen: (task) => launch(task, true),
        getCurrentAncestry: () => PathUtils.getEntityPath(findKnownProject(projectId)),
      }),
    () => {},
  );
}
