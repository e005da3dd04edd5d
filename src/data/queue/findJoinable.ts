import { CommandType } from '~/vocabulary/CommandType';
import type { CommandDto, PatchData } from './CommandDto';
import { mustFollow } from './mustFollow';
import type { QueueEntry } from './QueueEntry';

const fieldsOf = ({ data }: CommandDto) => (data as PatchData).patch.map(({ path }) => path.split('/')[1]);

/**
 * Finds an earlier update of the same entity that this one can be merged into. The merged command keeps the earlier
 * position, so no command that this one must follow may lie between the two. It sets no further field: the server refuses a command as a
 * whole, and the user may have lost the right to change that one.
 */
export function findJoinable(later: QueueEntry, entries: readonly QueueEntry[]): QueueEntry | undefined {
  const { action, context, entityId } = later.command;
  if (action !== CommandType.UPDATE) return undefined;
  const last = entries.findLast((earlier) => mustFollow(later, earlier));
  const isSame = last?.isNew && last.command.action === action && last.command.context === context;
  if (!isSame || last.command.entityId !== entityId) return undefined;
  const known = new Set(fieldsOf(last.command));
  return fieldsOf(later.command).every((field) => known.has(field)) ? last : undefined;
}
