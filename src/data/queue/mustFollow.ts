import { CommandType } from '~/vocabulary/CommandType';
import type { CommandDto } from './CommandDto';
import { idsOf } from './idsOf';
import type { QueueEntry } from './QueueEntry';

/** What the server cannot take after so many tries keeps its neighbours waiting no longer. */
const TRIES_FOR_NEIGHBOURS = 3;

/** Made under one parent, as the comments of a conversation are. */
function areNeighbours(one: CommandDto, other: CommandDto): boolean {
  if (one.action !== CommandType.CREATE || other.action !== CommandType.CREATE) return false;
  const [path, otherPath] = [one, other].map(({ data }) => (data as { ancestry?: string }).ancestry);
  return one.context === other.context && Boolean(path) && path === otherPath;
}

/**
 * Whether a change has to wait for an earlier one that is not through: it names what that one writes (an older value must not
 * land on a newer one, a comment needs its task), or it would overtake its neighbour.
 */
export function mustFollow(later: QueueEntry, earlier: QueueEntry): boolean {
  later.text ??= JSON.stringify([later.command.entityId, later.command.data]);
  if (idsOf(earlier.command).some((id) => later.text!.includes(id))) return true;
  return earlier.serverErrors < TRIES_FOR_NEIGHBOURS && areNeighbours(later.command, earlier.command);
}

/** Whether a change may go ahead of an earlier neighbour only because that one has failed so often. */
export const wouldOvertake = (later: QueueEntry, earlier: QueueEntry): boolean =>
  earlier.serverErrors >= TRIES_FOR_NEIGHBOURS && areNeighbours(later.command, earlier.command);
