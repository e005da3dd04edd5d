import { eventTable } from '../eventTable';

/** Changes of users. `onUserUpdated` carries the changed fields with `id`, `onUserDeleted` a map from each removed id to true. */
export const UserEntriesEvents = eventTable('user-entries', {
  onUserUpdated: 'onuu',
  onUserDeleted: 'onud',
  onUserLogin: 'onul',
  onUserAfterDeleted: 'onuad',
});
