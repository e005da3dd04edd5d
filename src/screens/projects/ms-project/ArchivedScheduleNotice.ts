import { Broadcast } from '~/kernel/base/Broadcast';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { logFailure } from '~/server/rest/failures/logFailure';
import { CurrentUser } from '~/server/session/CurrentUser';
import { labelOf } from '~/data/queue/labelOf';
import { MspTaskCommandChannel } from '~/offline-store/ms-project/MspTaskCommandChannel';
import { StreamEvents } from '~/vocabulary/events/StreamEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { findArchivedPlace } from '../../tasks/create/findArchivedPlace';

/**
 * A phone may send what its user has entered in a schedule hours later. The server also takes it for a schedule that
 * the office has replaced meanwhile, where nobody looks.
 */
export const ArchivedScheduleNotice = {
  install(): void {
    Broadcast.on(StreamEvents.onCmdPublishDone, async ({ data, entryId }) => {
      if (!MspTaskCommandChannel.isOfSchedule(data)) return;
      try {
        const schedule = await findArchivedPlace(ObjectType.PROJECT, entryId);
        if (!schedule || !CurrentUser.itsMe(data.userId)) return;
        notify('warning', translateText('msproject.mspTasks.archived', escapeHtml(labelOf(schedule))), UNTIL_CLOSED);
      } catch (failure) {
        logFailure('the project of a schedule could not be read', failure);
      }
    });
  },
};
