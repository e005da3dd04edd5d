import { getNow } from '~/kernel/dates/getNow';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { logFailure } from '~/server/rest/failures/logFailure';
import { mayArriveLater } from '~/server/rest/failures/mayArriveLater';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { sameUser } from '~/server/session/sameUser';
import { ServerClock } from '~/server/session/ServerClock';
import { whileAnswering } from '~/server/session/whileAnswering';
import { CLOCKS_MS } from '~/data/queue/comparison/EnteredValues';
import { BaseEventParser } from '~/data/sync/BaseEventParser';
import type { ServerEvent } from '~/data/sync/ServerEvent';
import { mspTaskFields } from '~/offline-store/ms-project/MspTask';
import { MspTaskCommandChannel } from '~/offline-store/ms-project/MspTaskCommandChannel';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import { Stream } from '~/offline-store/stream/Stream';
import type { StreamQueueItem } from '~/offline-store/stream/StreamQueueItem';
import { ActivityApiService } from '../../tasks/history/ActivityApiService';
import { describeChanges } from './describeChanges';
import type { MspTaskChanges } from './MspTaskCommandSender';

/**
 * From this age on, an entry is compared with the server, and from this age of its comparison once more. Over a weak signal, the entry before it may
 * need much of this time, and what the server has moved with that one is no newer value.
 */
const LATE_MS = 60_000;
const FIELDS = ['percentComplete', 'start', 'finish'] as const;
const NEWEST = { limit: 50, sort: 'createDate:cba' };
/** An event has a slightly later date than the change that it tells, which the user may have seen. */
const EVENT_MS = 5000;
/** A server that is being restarted is back after some tries, one a minute. One that never tells a history must still get all entries. */
const MOST_FAILURES = 5;

const { findUpdate } = MspTaskCommandChannel;
const parser = new BaseEventParser(() => mspTaskFields);
/**
 * When an entry was last compared. All entries of a task are compared together: the server may move the finish date with the start date, and
 * would seem to have replaced the finish date that the user has entered, too.
 */
const comparedDates = new WeakMap<StreamQueueItem, number>();

let failures = 0;

/**
 * Returns what others have entered later than the user, his own values there, and what others have entered earlier, which he had not seen.
 * `events` are those of the task, newest first.
 */
function findReplaced(waiting: readonly StreamQueueItem[], events: readonly ServerEvent[]) {
  const latest: MspTaskChanges = {};
  const own: MspTaskChanges = {};
  const older: MspTaskChanges = {};
  const seenDate = Number(waiting[0]?.entered?.seen.modifiedDate ?? Infinity);
  for (const field of FIELDS) {
    const entries = waiting.filter((item) => findUpdate(item)?.[field] !== undefined);
    const event = events.find(({ changes }) => changes?.some((change) => change.field === field));
    const last = entries.at(-1);
    if (!event || !last?.entered) continue;
    const { [field]: value } = parser.parseEvent(event).data as MspTaskChanges;
    const known = entries.flatMap((item) => [item.entered?.seen[field], findUpdate(item)![field]]);
    if (known.includes(value)) continue;
    if (event.createDate + CLOCKS_MS >= ServerClock.correct(last.entered.date)) {
      latest[field] = value;
      own[field] = findUpdate(last)![field] as number;
      // A schedule that is imported anew has other values than its events tell.
    } else if (event.createDate > seenDate + EVENT_MS) older[field] = value;
  }
  return { latest, own, older };
}

/** `key` is that of a single line: such notices are shown together. */
function tell(key: 'replacedChoice' | 'overruled', { title = '' }: StreamQueueItem, values: MspTaskChanges): void {
  const lines = escapeHtml(describeChanges(values).join('; '));
  if (lines) notify('warning', translateText(`commandQueue.${key}`, escapeHtml(title), lines), UNTIL_CLOSED);
}

const hasValues = (item: StreamQueueItem) => Object.keys(findUpdate(item)!).length > 1;

async function giveWay(item: StreamQueueItem, id: string): Promise<boolean> {
  const isSameUser = sameUser();
  try {
    const history = new ActivityApiService();
    const events = await whileAnswering(() => history.getActivities({ objectId: id, ...NEWEST }).asPromise());
    failures = 0;
    const waiting = Stream.getQueue().filter(
      (each) => each.data.userId === item.data.userId && findUpdate(each)?.id === id,
    );
    for (const each of waiting) comparedDates.set(each, getNow());
    const { latest, own, older } = findReplaced(waiting, events);
    if (!isSameUser()) return true;
    tell('overruled', item, older);
    // If the entries don't arrive this time, they are compared once more.
    for (const { entered } of waiting) if (entered) entered.seen = { ...entered.seen, ...older };
    if (!Object.keys(latest).length) return true;
    tell('replacedChoice', item, own);
    for (const each of waiting) for (const field in latest) Reflect.deleteProperty(findUpdate(each)!, field);
    MspTasksCollection.updateItem({ id, ...latest });
    MspTasksCollection.trigUpdated({ [id]: 2 });
  } catch (failure) {
    if (RequestUtils.isLostConnectionError(failure)) throw failure;
    if (mayArriveLater(failure) && ++failures < MOST_FAILURES) throw failure;
    logFailure('the history of a schedule could not be read', failure);
  }
  return hasValues(item);
}

/**
 * What a user has entered in a schedule without a connection may be older than what somebody else has entered by the time it can be sent. Then
 * the newer value stays, and the user is told his own.
 */
export const LateEntries = {
  install(): void {
    Stream.bindComparison((item) => {
      const update = findUpdate(item);
      if (!update || !item.entered) return undefined;
      if (!hasValues(item)) return Promise.resolve(false);
      const date = comparedDates.get(item) ?? item.entered.date;
      return getNow() - date > LATE_MS ? giveWay(item, update.id) : undefined;
    });
  },
};
