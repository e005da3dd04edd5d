import { Broadcast } from '~/kernel/base/Broadcast';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { logFailure } from '~/server/rest/failures/logFailure';
import { CurrentUser } from '~/server/session/CurrentUser';
import { whenServerAnswers } from '~/server/session/whenServerAnswers';
import { labelOf } from '~/data/queue/labelOf';
import { MspTaskCommandChannel } from '~/offline-store/ms-project/MspTaskCommandChannel';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { StreamEvents } from '~/vocabulary/events/StreamEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { findArchivedPlace } from '../../tasks/create/findArchivedPlace';

/** Projects whose schedule the user has changed, until the server has said whether they are archived. */
const unchecked = new Set<string>();

async function tellIfArchived(projectId: string): Promise<void> {
  try {
    const schedule = await findArchivedPlace(ObjectType.PROJECT, projectId);
    // Another answer was quicker, or the user has left.
    if (!unchecked.delete(projectId)) return;
    if (!schedule || CurrentUser.itsMe(schedule.archiveInitiator)) return;
    notify('warning', translateText('msproject.mspTasks.archived', escapeHtml(labelOf(schedule))), UNTIL_CLOSED);
  } catch (failure) {
    logFailure('the project of a schedule could not be read', failure);
  }
}

/**
 * A phone may send what its user has entered in a schedule hours later. The server also takes it for a schedule that
 * the office has replaced meanwhile, where nobody looks.
 */
export const ArchivedScheduleNotice = {
  install(): void {
    Broadcast.on(StreamEvents.onCmdPublishDone, ({ data, entryId }) => {
      if (!MspTaskCommandChannel.isOfSchedule(data)) return;
      unchecked.add(entryId);
      void tellIfArchived(entryId);
    });
    whenServerAnswers(() => {
      unchecked.forEach((projectId) => void tellIfArchived(projectId));
      return unchecked.size > 0;
    });
    Broadcast.on(CalverinEvents.onLogout, () => unchecked.clear());
  },
};
