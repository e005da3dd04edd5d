import type { BaseApiService } from '~/server/rest/BaseApiService';
import type { HttpRequest } from '~/server/rest/HttpRequest';
import { CurrentUser } from '~/server/session/CurrentUser';
import { ServerClock } from '~/server/session/ServerClock';
import type { PlainItem } from '../../core/entity/PlainItem';
import type { ServerEvent } from '../../sync/ServerEvent';
import type { PatchData } from '../CommandDto';
import { CLOCKS_MS } from './EnteredValues';
import { throwIfLost } from './throwIfLost';

const PATH = '/state';
const NEWEST = { limit: 50, sort: 'createDate:cba' };

/**
 * Whether somebody else has set the status of an issue since the user has, although it is the one that he had seen before. The answer to a "Complete"
 * may get lost, and an inspector opens the issue again before the phone is back and sends it once more.
 */
export async function isStateRenewed(
  api: BaseApiService<PlainItem>,
  stored: PlainItem,
  updates: readonly PatchData[],
  onRequest: (request: HttpRequest<PlainItem[]>) => void,
): Promise<boolean> {
  const entries = updates.flatMap(({ entered }) => entered?.[PATH] ?? []);
  const own = updates.flatMap(({ patch }) => patch.filter(({ path }) => path === PATH)).at(-1)?.value;
  const isSeen = entries.some(({ seen }) => seen.includes(stored.state));
  if (!isSeen || own === stored.state) return false;
  const latestDate = ServerClock.toServerDate(entries.at(-1)!.date) + CLOCKS_MS;
  if (!(Number(stored.lastModifiedDate) > latestDate)) return false;
  const request = api.getSibling('event').getItems({ objectId: stored.id, ...NEWEST });
  onRequest(request);
  const events = await request.asPromise().catch((failure: unknown) => {
    throwIfLost(failure);
    return [];
  });
  const event = (events as unknown[] as ServerEvent[]).find(({ changes }) =>
    changes?.some(({ field }) => field === 'state'),
  );
  // The user's own event may only have been late: that of an issue which he has made without a network is as new as its arrival.
  return Boolean(event && event.createDate > latestDate) && !CurrentUser.itsMe(event!.initiator);
}
