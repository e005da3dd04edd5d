import { Broadcast } from '~/kernel/base/Broadcast';
import { getUnsentCreations } from '~/kernel/ports/getUnsentCreations';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { TextUtils } from '~/kernel/text/TextUtils';
import { logFailure } from '~/server/rest/failures/logFailure';
import { sameUser } from '~/server/session/sameUser';
import { labelOf } from '~/data/queue/labelOf';
import type { Task } from '~/entities/task/Task';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { words } from './words';

async function tellTexts(id: string, made: object): Promise<void> {
  const isSameUser = sameUser();
  try {
    // The queue removes the creation after this read, which also has what the user has entered since.
    const task = (await getUnsentCreations()).get(id) as Partial<Task> | undefined;
    const written = [task?.title, task?.description, task?.location, task?.proposal].filter(Boolean).join('\n');
    // The queue's own notice names the issue as it was made: one from a plan gets its name later, and a long name is cut.
    if (!written || written === labelOf(made) || !isSameUser()) return;
    const lines = TextUtils.createMultilineText(escapeHtml(written));
    notify('warning', words.text('edit-task.refusedTexts', lines), UNTIL_CLOSED);
  } catch (failure) {
    logFailure('the texts of a refused issue could not be read', failure);
  }
}

/**
 * A phone drops an issue that the server does not allow, as when its user has lost his role during a day without a connection. The queue names
 * the issue to him, and all that he has written about it would be gone.
 */
export const RefusedTaskNotice = {
  install(): void {
    Broadcast.on(CommandQueueEvents.noAccess, (id, type, creation) => {
      if (type === ObjectType.TASK && creation) void tellTexts(id, creation);
    });
  },
};
