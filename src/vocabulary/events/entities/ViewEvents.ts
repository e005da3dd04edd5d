import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

export const ViewEvents = eventTable('view', {
  onCreated: busEvent<[item: ItemChanges<'view'>]>('onViewCreated'),
  onUpdated: busEvent<[changes: ItemChanges<'view'>]>('onViewUpdated'),
  onRemove: busEvent<[ids: Readonly<IdMap>]>('onViewRemove'),
});
