import { Acl } from '~/access/Acl';
import { MsProjectTaskHelper } from '~/offline-store/ms-project/MsProjectTaskHelper';

/** Returns the key of the text that says why the schedule of a project cannot be edited now. */
export function findReadOnlyReason(projectId: string): string | undefined {
  if (!Acl.hasAccess('mspTask.update', projectId)) return 'msproject.mspTasks.noAccessEdit';
  return MsProjectTaskHelper.isOldData() ? 'msproject.mspTasks.oldData' : undefined;
}
