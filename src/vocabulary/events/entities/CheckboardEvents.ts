import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

export const CheckboardEvents = eventTable('checkboard', {
  onCreated: busEvent<[item: ItemChanges<'checkboard'>]>('onCheckboardCreate'),
  onUpdated: busEvent<[changes: ItemChanges<'checkboard'>]>('onCheckboardUpdate'),
  onRemove: busEvent<[ids: Readonly<IdMap>]>('onCheckboardRemove'),
});
