import isEqual from 'fast-deep-equal';
import { CommandType } from '~/vocabulary/CommandType';
import type { CommandDto, PatchData } from './CommandDto';
import { mustFollow } from './mustFollow';
import type { QueueEntry } from './QueueEntry';

const fieldsOf = ({ data }: CommandDto) => (data as PatchData).patch.map(({ path }) => path.split('/')[1]);

/** Otherwise, what a colleague has changed in the same list in between would count as the user's own change. */
const goesOn = ({ formerLists = {} }: PatchData, { patch }: PatchData) =>
  Object.entries(formerLists).every(([list, former]) => {
    const last = patch.findLast(({ path }) => path === list);
    return !last || isEqual(last.value ?? [], former);
  });

/**
 * Finds an earlier update of the same entity that this one can be merged into. The merged command keeps the earlier
 * position, so no command that this one must follow may lie between the two. It sets no further field: the server
 * refuses a command as a whole, and the user may have lost the right to change that one.
 */
export function findJoinable(later: QueueEntry, entries: readonly QueueEntry[]): QueueEntry | undefined {
  const { action, context, entityId } = later.command;
  if (action !== CommandType.UPDATE) return undefined;
  const last = entries.findLast((earlier) => mustFollow(later, earlier));
  const isSame = last?.isNew && last.command.action === action && last.command.context === context;
  if (!isSame || last.command.entityId !== entityId) return undefined;
  if (!goesOn(later.command.data as PatchData, last.command.data as PatchData)) return undefined;
  const known = new Set(fieldsOf(last.command));
  return fieldsOf(later.command).every((field) => known.has(field)) ? last : undefined;
}
