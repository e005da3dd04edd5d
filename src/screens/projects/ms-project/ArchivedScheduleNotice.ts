import { Broadcast } from '~/kernel/base/Broadcast';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { TextUtils } from '~/kernel/text/TextUtils';
import { debounce } from '~/kernel/values/debounce';
import { getOrCreate } from '~/kernel/values/getOrCreate';
import { logFailure } from '~/server/rest/failures/logFailure';
import { CurrentUser } from '~/server/session/CurrentUser';
import { sameUser } from '~/server/session/sameUser';
import { labelOf } from '~/data/queue/labelOf';
import { MspTaskCommandChannel } from '~/offline-store/ms-project/MspTaskCommandChannel';
import type { StreamQueueItem } from '~/offline-store/stream/StreamQueueItem';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { StreamEvents } from '~/vocabulary/events/StreamEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { findArchivedPlace } from '../../tasks/create/findArchivedPlace';
import { describeChanges } from './describeChanges';
import type { MspTaskChanges } from './MspTaskCommandSender';

/** Changes that were made offline are sent one after another, and told of together. */
const CHECK_AFTER_MS = 3000;

/** What has been sent since the last check, by the projects of the schedules. */
let sent: Record<string, StreamQueueItem[]> = {};

/** Names a task, and what the user has entered there. */
function describe(title: string, items: readonly StreamQueueItem[]): string {
  const changes: MspTaskChanges = Object.assign({}, ...items.map(MspTaskCommandChannel.findUpdate));
  const comments = items.flatMap(({ data }) => MspTaskCommandChannel.findNewComment(data)?.text ?? []);
  const entries = [
    ...describeChanges(changes),
    ...comments.map((text) => TextUtils.checkTextForBreaks(text).join(' ')),
  ];
  return `<br><b>${escapeHtml(title)}</b>: ${escapeHtml(entries.join('; '))}`;
}

async function tellIfArchived(projectId: string, items: readonly StreamQueueItem[]): Promise<void> {
  const schedule = await findArchivedPlace(ObjectType.PROJECT, projectId);
  const own = items.filter(({ data }) => CurrentUser.itsMe(data.userId));
  if (!schedule || !own.length) return;
  const tasks: Record<string, StreamQueueItem[]> = {};
  for (const item of own) getOrCreate(tasks, item.title ?? '', []).push(item);
  const entries = Object.entries(tasks).map(([title, ofTask]) => describe(title, ofTask));
  const text = translateText('msproject.mspTasks.archived', escapeHtml(labelOf(schedule)), entries.join(''));
  notify('warning', text, UNTIL_CLOSED);
}

const checkSoon = debounce(() => {
  const projects = Object.entries(sent);
  sent = {};
  for (const [projectId, items] of projects) {
    const isSameUser = sameUser();
    tellIfArchived(projectId, items).catch((failure: unknown) => {
      logFailure('the project of a schedule could not be read', failure);
      // The signal on a site may last just long enough for the changes.
      if (isSameUser()) getOrCreate(sent, projectId, []).unshift(...items);
    });
  }
}, CHECK_AFTER_MS);

/**
 * A phone may send what its user has entered in a schedule hours later. The server also takes it for a schedule that the office has replaced
 * meanwhile, where nobody looks.
 */
export const ArchivedScheduleNotice = {
  install(): void {
    Broadcast.on(StreamEvents.onCmdPublishDone, (item) => {
      // An update that others have replaced has only its id.
      const hasValues = Object.keys(MspTaskCommandChannel.findUpdate(item) ?? {}).length > 1;
      const isEntry = hasValues || MspTaskCommandChannel.findNewComment(item.data);
      if (!isEntry || !item.entryId) return;
      getOrCreate(sent, item.entryId, []).push(item);
      checkSoon();
    });
    Broadcast.on(OnlineCheckEvents.online, checkSoon);
    Broadcast.on(CalverinEvents.onLogout, () => void (sent = {}));
  },
};
