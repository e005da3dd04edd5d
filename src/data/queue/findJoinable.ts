import { CommandType } from '~/vocabulary/CommandType';
import { mustFollow } from './mustFollow';
import type { QueueEntry } from './QueueEntry';

/**
 * Finds an earlier update of the same entity that this one can be merged into. The merged command keeps the earlier
 * position, so no command that this one must follow may lie between the two.
 */
export function findJoinable(later: QueueEntry, entries: readonly QueueEntry[]): QueueEntry | undefined {
  const { action, context, entityId } = later.command;
  if (action !== CommandType.UPDATE) return undefined;
  const last = entries.findLast((earlier) => mustFollow(later, earlier));
  const isSame = last?.isNew && last.command.action === action && last.command.context === context;
  return isSame && last.command.entityId === entityId ? last : undefined;
}
