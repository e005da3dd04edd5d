import { Broadcast } from '~/kernel/base/Broadcast';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { logFailure } from '~/server/rest/failures/logFailure';
import { sameUser } from '~/server/session/sameUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { labelOf } from '~/data/queue/labelOf';
import type { Task } from '~/entities/task/Task';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { findArchivedPlace } from './findArchivedPlace';
import { words } from './words';

/** As paths name it. */
const SCHEDULE_TASK = ObjectType.MSP_TASK.toLowerCase();

/**
 * A phone may send a new task hours after it was made. The server also accepts it for a plan or a project that was archived meanwhile, where
 * nobody would find it.
 */
async function tellIfArchived(created: Task): Promise<void> {
  // The tasks of a schedule can't be read one by one. They are archived with their stage, which is a project.
  const place = PathUtils.parsePathToObjects(created.ancestry).findLast(({ type }) => type !== SCHEDULE_TASK);
  if (!place?.id) return;
  const isSameUser = sameUser();
  try {
    if (!(await findArchivedPlace(place.type!, place.id))) return;
    // The user may have named it after it was made, as on a plan.
    const tasks = DomainContextProvider.queryByType(ObjectType.TASK);
    const [task] = await tasks.getByIds([created.id], { includeArchived: true });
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
