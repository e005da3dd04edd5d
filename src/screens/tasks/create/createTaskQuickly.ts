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

/** Lets the user note a new task in the current project. `getSearchText` tells what he searches for in the list behind it. */
export function createTaskQuickly(getSearchText: () => string): void {
  if (!Acl.hasAccessByEntity(PolicyType.task_create)) return notify('error', words.key('edit-task.noAccessCreate'));
  // A link from outside may open another project under the dialog.
  const projectId = ApplicationState.currentProjectId;
  async function create(task: NewTask): Promise<boolean> {
    const isCreated = await TaskCreationLauncher({ initData: { task }, projectId, isOpenTask: false });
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
        onCreateAndOpen: (task) => TaskCreationLauncher({ initData: { task }, projectId }),
        getCurrentAncestry: () => PathUtils.getEntityPath(findKnownProject(projectId)),
      }),
    () => {},
  );
}
