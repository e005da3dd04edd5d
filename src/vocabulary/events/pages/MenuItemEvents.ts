import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

export const MenuItemEvents = eventTable('menuItem', {
  onCreated: busEvent<[item: ItemChanges<'menuItem'>]>('onmicr'),
  onUpdated: busEvent<[changes: ItemChanges<'menuItem'>]>('onmiu'),
  onRemove: busEvent<[ids: Readonly<IdMap>]>('or'),
});
