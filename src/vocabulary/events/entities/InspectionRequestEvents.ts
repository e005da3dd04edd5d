import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

export const InspectionRequestEvents = eventTable('inspectionRequest', {
  onCreated: busEvent<[item: ItemChanges<'inspectionRequest'>]>(),
  onUpdated: busEvent<[changes: ItemChanges<'inspectionRequest'>]>(),
  onRemove: busEvent<[ids: Readonly<IdMap>]>(),
});
