import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

export const RoleEvents = eventTable('role', {
  onCreated: busEvent<[item: ItemChanges<'role'>]>(),
  onUpdated: busEvent<[changes: ItemChanges<'role'>]>(),
  onDeleted: busEvent<[ids: Readonly<IdMap>]>(),
});
