import { Broadcast } from '~/kernel/base/Broadcast';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { logFailure } from '~/server/rest/failures/logFailure';
import { CurrentUser } from '~/server/session/CurrentUser';
import { sameUser } from '~/server/session/sameUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { labelOf } from '~/data/queue/labelOf';
import type { Task } from '~/entities/task/Task';
import { codeOf, UploadCodes } from '~/offline-store/uploads/UploadCodes';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { type UploadCopy, UploaderEvents } from '~/vocabulary/events/UploaderEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { findArchivedPlace } from './findArchivedPlace';
import { words } from './words';

/** As paths name it. */
const SCHEDULE_TASK = ObjectType.MSP_TASK.toLowerCase();

/** The issues whose files wait, over restarts: each start tries to send them again. */
const told = new LsStorage<string[]>('archived-with-files');
const MOST_TOLD = 100;

async function describeTask(created: Task): Promise<string | undefined> {
  // The tasks of a schedule can't be read one by one. They are archived with their stage, which is a project.
  const place = PathUtils.parsePathToObjects(created.ancestry).findLast(({ type }) => type !== SCHEDULE_TASK);
  if (!place?.id || !(await findArchivedPlace(place.type!, place.id))) return undefined;
  // The user may have named it after it was made, as on a plan.
  const tasks = DomainContextProvider.queryByType(ObjectType.TASK);
  const [task] = await tasks.getByIds([created.id], { includeArchived: true });
  const label = escapeHtml(labelOf(task ?? created) || words.text('edit-task.creation'));
  return words.text('edit-task.placeIsArchived', label);
}

/**
 * A phone may send a new task hours after it was made. The server also accepts it for a place that was archived
 * meanwhile, where nobody would find it.
 */
async function tellIfArchived(created: Task): Promise<void> {
  const isSameUser = sameUser();
  try {
    const notice = await describeTask(created);
    if (notice && isSameUser()) notify('warning', notice, UNTIL_CLOSED);
  } catch (failure) {
    logFailure('the place of a new item could not be read', failure);
  }
}

/** Once for all files of an issue. They wait for its restoration, which nobody may think of. */
async function tellOfFiles({ entryId, userId }: UploadCopy): Promise<void> {
  const known = told.read() ?? [];
  if (!CurrentUser.itsMe(userId) || known.includes(entryId)) return;
  told.save([...known.slice(-MOST_TOLD), entryId]);
  try {
    const task = await findArchivedPlace(ObjectType.TASK, entryId);
    if (!task || !CurrentUser.itsMe(userId) || CurrentUser.itsMe(task.archiveInitiator)) return;
    notify('warning', words.text('edit-task.filesAreWaiting', escapeHtml(labelOf(task))), UNTIL_CLOSED);
  } catch (failure) {
    told.save((told.read() ?? []).filter((id) => id !== entryId));
    logFailure('the issue of a file could not be read', failure);
  }
}

export const ArchivedPlaceNotice = {
  install(): void {
    Broadcast.on(UploaderEvents.onFailUpload, ({ item, data }) => {
      if (codeOf(data) === UploadCodes.taskDeleted) void tellOfFiles(item);
    });
    Broadcast.on(CommandQueueEvents.sent, (_id, type, creation) => {
      if (creation && type === ObjectType.TASK) void tellIfArchived(creation as Task);
    });
  },
};
