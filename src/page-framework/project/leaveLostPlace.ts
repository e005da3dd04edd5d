import { Broadcast } from '~/kernel/base/Broadcast';
import { awaitEntityUpdate } from '~/kernel/ports/awaitEntityUpdate';
import { notify } from '~/kernel/ports/notify';
import { debounce } from '~/kernel/values/debounce';
import { logFailure } from '~/server/rest/failures/logFailure';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import { onRightsChanged } from '~/access/onRightsChanged';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { RouteCommanderEvents } from '~/vocabulary/events/pages/RouteCommanderEvents';
import { PolicyType } from '~/vocabulary/PolicyType';
import { awaitRights } from './awaitRights';
import { isRemovedWith } from './isRemovedWith';
import { ItemRules } from './ItemRules';
import { ProjectBack } from './ProjectBack';
import type { TreeItem } from './TreeItem';

const getPlace = () => ApplicationState.currentFolder ?? ApplicationState.currentProject;

function isAccessLost(): boolean {
  const place = getPlace();
  return Boolean(place) && !Acl.hasAccessByEntity(PolicyType.project_read, place);
}

/** Asks past the caches: whoever may not read an archived project gets no event of it. */
async function isArchived(): Promise<boolean> {
  // Without a connection, a phone knows nothing of the archive.
  if (ApplicationState.isRestoreMode) return false;
  const place = getPlace();
  // The former place is still known while the next one is being read.
  if (!place || place.id !== ApplicationState.getCurrentParentId()) return false;
  const found = await DomainContextProvider.queryByType(place.type).getWhere(SpecificationUtils.findById(place.id));
  return !found.length && place.id === ApplicationState.getCurrentParentId();
}

/** `beforeRemove` is also raised when the user loses the right to read an item, so the notice depends on the right. */
function leave(deleted?: 'folder' | 'project' | 'work'): void {
  notify('error', isAccessLost() ? 'project.access.noAccessToProject' : `project.deleted.${deleted}`);
  ProjectBack.goToDashboard();
}

const leaveProject = () => leave(ItemRules.isRoot(ApplicationState.currentProject) ? 'project' : 'work');

/**
 * Goes to the dashboard when the current project or folder is deleted, alone or with what it lies in, or when the user
 * loses the right to read it.
 */
export function leaveLostPlace(): void {
  const checkAccess = debounce(async () => {
    if (!CurrentUser.isLoggedIn()) return;
    await awaitRights();
    // If the place has been moved, a phone hears of its new rights first.
    await awaitEntityUpdate();
    if (isAccessLost()) leave();
  });
  onRightsChanged(checkAccess);
  Broadcast.on([RouteCommanderEvents.onSets, RouteCommanderEvents.onChanged], () => checkAccess());

  const askServer = debounce(async () => {
    if (!CurrentUser.isLoggedIn()) return;
    await awaitRights();
    try {
      if (!(await isArchived())) return;
    } catch (failure) {
      return logFailure('it is unknown whether the current project still exists', failure);
    }
    if (ApplicationState.currentFolderId) leave('folder');
    else leaveProject();
  });
  Broadcast.on(NavigationEvents.onPageShow, () => askServer());

  Broadcast.on(ProjectEntriesEvents.beforeRemove, (removed) => {
    const { currentFolderId, currentProjectId, currentFolder, currentProject } = ApplicationState;
    const isLost = (id: string | null, place: TreeItem | null) =>
      Boolean(id && removed[id]) || (place?.id === id && isRemovedWith(removed, place?.ancestry));
    if (isLost(currentProjectId, currentProject)) leaveProject();
    else if (isLost(currentFolderId, currentFolder)) leave('folder');
  });
}
