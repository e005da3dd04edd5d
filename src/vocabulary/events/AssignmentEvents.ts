import { eventTable } from '../eventTable';

/**
 * Who is assigned to what. `onUpdated`: the changes with `addedUserIds` and `removedUserIds`, or a map of changed ids
 * of the older list; `onDeleted`: {[id]: true}. The events for me repeat an `onUpdated` that adds or removes the
 * current user.
 */
export const AssignmentEvents = eventTable('assignment', {
  onDeleted: 'onDel',
  onUpdated: 'onUpd',
  onUpdatedForMe: 'onUpdForMe',
  onDeletedForMe: 'onDelForMe',
});
