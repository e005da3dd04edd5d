import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

export const DocumentEvents = eventTable('document', {
  onCreated: busEvent<[item: ItemChanges<'document'>]>('onircr'),
  onUpdated: busEvent<[changes: ItemChanges<'document'>]>('oniru'),
  onRemove: busEvent<[ids: Readonly<IdMap>]>('or'),
});
