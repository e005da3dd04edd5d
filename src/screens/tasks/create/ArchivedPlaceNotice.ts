import { Broadcast } from '~/kernel/base/Broadcast';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { logFailure } from '~/server/rest/failures/logFailure';
import { BaseApiService } from '~/server/rest/BaseApiService';
import { RestService } from '~/server/rest/RestService';
import { sameUser } from '~/server/session/sameUser';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import type { PatchData } from '~/data/queue/CommandDto';
import { labelOf } from '~/data/queue/labelOf';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { words } from './words';

const service = new BaseApiService<PlainItem>(new RestService(), '/task');

/** The path of the place to which a change has brought its task. */
const findPath = ({ ancestry, patch = [] }: Partial<PatchData> & { ancestry?: string }) =>
  ancestry ?? (patch.findLast(({ path }) => path === '/ancestry')?.value as string | undefined);

/**
 * A phone may send a task hours after it was made, or pinned to a plan. The server also accepts it for a plan or a project that was archived
 * meanwhile, where nobody would find it.
 */
async function tellIfArchived(taskId: string, path: string): Promise<void> {
  const isSameUser = sameUser();
  const { id, type } = PathUtils.getLastPathChunk(path);
  if (type !== ObjectType.SHEET && type !== ObjectType.PROJECT) return;
  const places = service.getSibling(type);
  try {
    if ((await places.getItems({ ids: id })).length) return;
    if (!(await places.getItems({ ids: id, includeArchived: true })).length) return;
    const [task] = await service.getItems({ ids: taskId, includeArchived: true });
    const label = escapeHtml(labelOf(task ?? {}) || words.text('edit-task.creation'));
    if (isSameUser()) notify('warning', words.text('edit-task.placeIsArchived', label), UNTIL_CLOSED);
  } catch (failure) {
    logFailure('the place of a task could not be read', failure);
  }
}

export const ArchivedPlaceNotice = {
  install(): void {
    Broadcast.on(CommandQueueEvents.sent, (taskId, type, data) => {
      const path = type === ObjectType.TASK && findPath(data as PatchData);
      if (path) void tellIfArchived(taskId, path);
    });
  },
};
