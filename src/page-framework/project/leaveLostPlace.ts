import { Broadcast } from '~/kernel/base/Broadcast';
import { notify } from '~/kernel/ports/notify';
import { debounce } from '~/kernel/values/debounce';
import { CurrentUser } from '~/server/session/CurrentUser';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import { onRightsChanged } from '~/access/onRightsChanged';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { RouteCommanderEvents } from '~/vocabulary/events/pages/RouteCommanderEvents';
import { PolicyType } from '~/vocabulary/PolicyType';
import { awaitRights } from './awaitRights';
import { ItemRules } from './ItemRules';
import { ProjectBack } from './ProjectBack';

function isAccessLost(): boolean {
  const place = ApplicationState.currentFolder ?? ApplicationState.currentProject;
  return Boolean(place) && !Acl.hasAccessByEntity(PolicyType.project_read, place);
}

/** `beforeRemove` is also raised when the user loses the right to read an item, so the notice depends on the right. */
function leave(deleted?: 'folder' | 'project' | 'work'): void {
  notify('error', isAccessLost() ? 'project.access.noAccessToProject' : `project.deleted.${deleted}`);
  ProjectBack.goToDashboard();
}

/** Goes to the dashboard when the current project or folder is deleted, or the user loses the right to read it. */
export function leaveLostPlace(): void {
  const checkAccess = debounce(async () => {
    if (!CurrentUser.isLoggedIn()) return;
    await awaitRights();
    if (isAccessLost()) leave();
  });
  onRightsChanged(checkAccess);
  Broadcast.on([RouteCommanderEvents.onSets, RouteCommanderEvents.onChanged], () => checkAccess());

  Broadcast.on(ProjectEntriesEvents.beforeRemove, (removed) => {
    const { currentFolderId, currentProjectId, currentProject } = ApplicationState;
    if (currentFolderId && removed[currentFolderId]) leave('folder');
    else if (currentProjectId && removed[currentProjectId])
      leave(ItemRules.isRoot(currentProject) ? 'project' : 'work');
  });
}
