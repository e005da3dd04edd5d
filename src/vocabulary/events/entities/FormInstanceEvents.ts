import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

export const FormInstanceEvents = eventTable('formInstance', {
  onCreated: busEvent<[item: ItemChanges<'formInstance'>]>('onfdcr'),
  onUpdated: busEvent<[changes: ItemChanges<'formInstance'>]>('onfdu'),
  onRemove: busEvent<[ids: Readonly<IdMap>]>('or'),
});
