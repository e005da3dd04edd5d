import { CommandType } from '~/vocabulary/CommandType';
import type { CommandDto, PatchData } from './CommandDto';
import { idsOf } from './idsOf';
import type { QueueEntry } from './QueueEntry';

/**
 * After this many server errors a creation no longer holds back other creations under the same parent, nor the removal
 * of that parent.
 */
const TRIES_FOR_NEIGHBOURS = 3;

/** Two creations under the same parent, such as two comments on one task. */
function areNeighbours(one: CommandDto, other: CommandDto): boolean {
  if (one.action !== CommandType.CREATE || other.action !== CommandType.CREATE) return false;
  const [path, otherPath] = [one, other].map(({ data }) => (data as { ancestry?: string }).ancestry);
  return one.context === other.context && Boolean(path) && path === otherPath;
}

/** Whether a command mentions an id that the other one writes. */
function mentions(entry: QueueEntry, other: QueueEntry): boolean {
  entry.text ??= JSON.stringify([entry.command.entityId, entry.command.data]);
  return idsOf(other.command).some((id) => entry.text!.includes(id));
}

/** Whether a command removes what the earlier one mentions, such as the task of a comment. */
const removesBase = (later: QueueEntry, earlier: QueueEntry): boolean =>
  later.command.action === CommandType.DELETE && mentions(earlier, later);

/**
 * Whether a command must wait for an earlier, unsent one. It must when it mentions an id that the earlier one writes
 * (an older value must not overwrite a newer one, a comment needs its task), when it removes what the earlier one needs
 * (a server may refuse a comment on an archived task), and when both create items under the same parent.
 */
export const mustFollow = (later: QueueEntry, earlier: QueueEntry): boolean =>
  mentions(later, earlier) ||
  (earlier.serverErrors < TRIES_FOR_NEIGHBOURS &&
    (removesBase(later, earlier) || areNeighbours(later.command, earlier.command)));

/** Whether the command removes its item, or takes something off it. */
const takesOff = ({ action, data }: CommandDto): boolean =>
  action === CommandType.DELETE ||
  (action === CommandType.UPDATE && (data as PatchData).patch.some(({ value }) => (value ?? null) === null));

/**
 * Whether a removal is right only if the earlier change succeeds: the form and the time of an inspection go after the
 * inspection itself, or after they were taken off it, and must stay if that is refused. Any other change of the
 * inspection has no say in it.
 */
export const dependsOn = (later: CommandDto, earlier: CommandDto): boolean =>
  later.action === CommandType.DELETE &&
  !idsOf(later).includes(later.entityId) &&
  idsOf(earlier).includes(later.entityId) &&
  takesOff(earlier);

/**
 * Whether a command has to stay while an earlier one is left out. The server may take the changes of an item that it
 * has refused to create for done, and they would be missing if it accepts the item at the next start.
 */
export const mustStay = (later: QueueEntry, earlier: QueueEntry): boolean =>
  dependsOn(later.command, earlier.command) ||
  (earlier.command.action === CommandType.CREATE && !earlier.isSent && mentions(later, earlier));

/** Whether a change may go ahead of an earlier neighbour only because that one has failed so often. */
export const wouldOvertake = (later: QueueEntry, earlier: QueueEntry): boolean =>
  earlier.serverErrors >= TRIES_FOR_NEIGHBOURS && areNeighbours(later.command, earlier.command);
