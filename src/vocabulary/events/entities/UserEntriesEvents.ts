import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

export const UserEntriesEvents = eventTable('user-entries', {
  /** Without an id it only asks the screens to redraw. */
  onUserUpdated: busEvent<[changes: Partial<ItemChanges<'user'>>]>('onuu'),
  onUserDeleted: busEvent<[ids: Readonly<IdMap>]>('onud'),
  onUserLogin: busEvent<[changes: ItemChanges<'user'>]>('onul'),
  onUserAfterDeleted: busEvent('onuad'),
});
