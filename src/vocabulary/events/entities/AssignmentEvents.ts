import { busEvent, eventTable } from '../../eventTable';
import type { ChangedIds, IdMap, ItemChanges } from '../../payloads';

export type AssignmentChanges = ItemChanges<'assignment'> & {
  addedUserIds?: readonly string[];
  removedUserIds?: readonly string[];
};

/** Who is assigned to what. */
export const AssignmentEvents = eventTable('assignment', {
  onDeleted: busEvent<[ids: Readonly<IdMap>]>('onDel'),
  /** The older collection raises ids or nothing: see `isItemChanges`. */
  onUpdated: busEvent<[update: AssignmentChanges | ChangedIds | undefined]>('onUpd'),
  /** Repeats an `onUpdated` that adds the current user. */
  onUpdatedForMe: busEvent<[changes: AssignmentChanges]>('onUpdForMe'),
  /** Repeats an `onUpdated` that removes the current user. */
  onDeletedForMe: busEvent<[changes: AssignmentChanges]>('onDelForMe'),
});
