import { notify } from '~/kernel/ports/notify';
import { ObjectSearch } from '~/kernel/text/ObjectSearch';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import { findKnownProject } from '~/page-framework/project/findKnownProject';
import { loadScreen } from '~/components/root/loadScreen';
import { PolicyType } from '~/vocabulary/PolicyType';
import { type NewTask, TaskCreationLauncher } from './TaskCreationLauncher';
import { words } from './words';

/**
 * Lets the user note a new task in the current project. `getSearchText` tells what he searches for in the list behind it. `showNew` has the
 * list show new tasks, and returns false if they stand after its last shown one: who does not see his own would create another.
 */
export function createTaskQuickly(getSearchText: () => string, showNew: () => boolean): void {
  if (!Acl.hasAccessByEntity(PolicyType.task_create)) return notify('error', words.key('edit-task.noAccessCreate'));
  // A link from outside may open another project under the dialog.
  const projectId = ApplicationState.currentProjectId;
  async function launch(task: NewTask, isOpenTask: boolean): Promise<boolean> {
    const isCreated = await TaskCreationLauncher({ initData: { task }, projectId, isOpenTask });
    if (isCreated && !showNew() && !isOpenTask) notify('info', words.key('edit-task.isFurtherDown'));
    return isCreated;
  }
  async function create(task: NewTask): Promise<boolean> {
    const isCreated = await launch(task, false);
    const text = getSearchText();
    const isHidden = text && !ObjectSearch.searchInObjectFieldsData(task, ['title'], text);
    if (isCreated && isHidden) notify('info', 'project.hiddenBySearch');
    return isCreated;
  }
  loadScreen(
    () => import('./drawShortTaskDialog'),
    ({ drawShortTaskDialog }) =>
      drawShortTaskDialog().showModal({
        projectId,
        onCreate: create,
        onCreateAndOpen: (task) => launch(task, true),
        getCurrentAncestry: () => PathUtils.getEntityPath(findKnownProject(projectId)),
      }),
    () => {},
  );
}
