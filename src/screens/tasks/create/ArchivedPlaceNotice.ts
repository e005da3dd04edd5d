import { Broadcast } from '~/kernel/base/Broadcast';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { logFailure } from '~/server/rest/failures/logFailure';
import { BaseApiService } from '~/server/rest/BaseApiService';
import { RestService } from '~/server/rest/RestService';
import { sameUser } from '~/server/session/sameUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { labelOf } from '~/data/queue/labelOf';
import type { Task } from '~/entities/task/Task';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { words } from './words';

/**
 * A phone may send a new task hours after it was made. The server also accepts it for a plan or a project that was archived meanwhile, where
 * nobody would find it.
 */
async function tellIfArchived(created: Task): Promise<void> {
  const { id, parentId, parentType } = created;
  const isSameUser = sameUser();
  const places = new BaseApiService<object>(new RestService(), `/${parentType}`);
  try {
    if ((await places.getItems({ ids: parentId })).length) return;
    const isArchived = (await places.getItems({ ids: parentId, includeArchived: true })).length > 0;
    if (!isArchived) return;
    // The user may have named it after it was made.
    const task = await DomainContextProvider.queryByType(ObjectType.TASK).getById(id);
    const label = escapeHtml(labelOf(task ?? created) || words.text('edit-task.creation'));
    if (isSameUser()) notify('warning', words.text('edit-task.placeIsArchived', label), UNTIL_CLOSED);
  } catch (failure) {
    logFailure('the place of a new task could not be read', failure);
  }
}

export const ArchivedPlaceNotice = {
  install(): void {
    Broadcast.on(CommandQueueEvents.sent, (_id, type, creation) => {
      if (type === ObjectType.TASK && creation) void tellIfArchived(creation as Task);
    });
  },
};
