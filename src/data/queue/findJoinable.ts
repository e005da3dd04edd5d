import { CommandType } from '~/vocabulary/CommandType';
import { mustFollow } from './mustFollow';
import type { QueueEntry } from './QueueEntry';

/**
 * The earlier update of the same entity that can carry this one. Joined, a change goes out at the earlier place, so nothing
 * that it has to follow may stand between the two.
 */
export function findJoinable(later: QueueEntry, entries: readonly QueueEntry[]): QueueEntry | undefined {
  const { action, context, entityId } = later.command;
  if (action !== CommandType.UPDATE) return undefined;
  const last = entries.findLast((earlier) => mustFollow(later, earlier));
  const isSame = last?.command.action === action && last.command.context === context;
  return isSame && last.command.entityId === entityId ? last : undefined;
}
