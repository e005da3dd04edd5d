import type { PatchOperation } from '~/server/rest/createPatch';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskState } from '~/vocabulary/TaskState';
import type { PlainItem } from '../core/entity/PlainItem';
import type { PatchData } from './CommandDto';

/** The fields on which several people decide. */
const STATES: Readonly<Partial<Record<string, string>>> = {
  [ObjectType.TASK]: 'state',
  [ObjectType.INSPECTION_REQUEST]: 'status',
};

const findState = (type: string, patch: readonly PatchOperation[]) =>
  patch.findLast(({ path }) => path === `/${STATES[type]}`);

/** Returns undefined if the update leaves the state as it is. */
export const pickSeenState = (type: string, before: PlainItem, patch: readonly PatchOperation[]): unknown =>
  findState(type, patch) && (before[STATES[type]!] || undefined);

/**
 * Leaves out the state if somebody else has set another one since the user has seen it: an acceptance must not be
 * undone by a phone that did not know of it. `updates` are those of `SharedLists.merge`: the server may lack what the
 * user has set before.
 */
export function leaveOutDecided(
  type: string,
  patch: readonly PatchOperation[],
  stored: PlainItem,
  updates: readonly PatchData[],
): PatchOperation[] {
  const own = findState(type, patch)?.value;
  const known = updates.flatMap((update) => [update.seenState, findState(type, update.patch)?.value]);
  // A server may number its statuses, while a phone keeps them as texts.
  const latest = stored[STATES[type]!] as string | number | null | undefined;
  // Whoever accepts a repair on site may not have heard yet that its contractor has reported it.
  const isAccepted = latest === TaskState.COMPLETED && own === TaskState.VERIFIED;
  const isDecided = latest && own && !isAccepted && !known.map(String).includes(String(latest));
  return patch.filter(({ path }) => !isDecided || ![`/${STATES[type]}`, '/completeDate'].includes(path));
}
