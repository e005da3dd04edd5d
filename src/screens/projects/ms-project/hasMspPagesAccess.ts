import { PermissionCollection } from '~/access/PermissionCollection';
import { MsProjectTaskHelper } from '~/offline-store/ms-project/MsProjectTaskHelper';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';

/** Whether the user may open the pages of the schedules. Until his projects and rights are known, he may. */
export const hasMspPagesAccess = (): boolean =>
  !ProjectsCollection.isLoaded() ||
  !PermissionCollection.isLoaded ||
  MsProjectTaskHelper.hasAccessInAnyProject('mspTask.read');
