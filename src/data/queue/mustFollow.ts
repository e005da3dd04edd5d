import { CommandType } from '~/vocabulary/CommandType';
import type { CommandDto } from './CommandDto';
import { idsOf } from './idsOf';
import type { QueueEntry } from './QueueEntry';

/** After this many server errors a creation no longer holds back other creations under the same parent. */
const TRIES_FOR_NEIGHBOURS = 3;

/** Two creations under the same parent, such as two comments on one task. */
function areNeighbours(one: CommandDto, other: CommandDto): boolean {
  if (one.action !== CommandType.CREATE || other.action !== CommandType.CREATE) return false;
  const [path, otherPath] = [one, other].map(({ data }) => (data as { ancestry?: string }).ancestry);
  return one.context === other.context && Boolean(path) && path === otherPath;
}

/**
 * Whether a command must wait for an earlier, unsent one. It must when it mentions an id that the earlier one writes (an
 * older value must not overwrite a newer one, a comment needs its task), and when both create items under the same parent.
 */
export function mustFollow(later: QueueEntry, earlier: QueueEntry): boolean {
  later.text ??= JSON.stringify([later.command.entityId, later.command.data]);
  if (idsOf(earlier.command).some((id) => later.text!.includes(id))) return true;
  return earlier.serverErrors < TRIES_FOR_NEIGHBOURS && areNeighbours(later.command, earlier.command);
}

/**
 * Whether a removal is right only if the earlier change succeeds: the form and the time of an inspection go after the inspection itself, and
 * must stay if that stays. If its creation is refused, they have to go all the more.
 */
export const dependsOn = (later: CommandDto, earlier: CommandDto): boolean =>
  later.action === CommandType.DELETE &&
  earlier.action !== CommandType.CREATE &&
  !idsOf(later).includes(later.entityId) &&
  idsOf(earlier).includes(later.entityId);

/** Whether a change may go ahead of an earlier neighbour only because that one has failed so often. */
export const wouldOvertake = (later: QueueEntry, earlier: QueueEntry): boolean =>
  earlier.serverErrors >= TRIES_FOR_NEIGHBOURS && areNeighbours(later.command, earlier.command);
