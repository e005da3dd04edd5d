import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

/** 3-D models. */
export const ForgeDocumentEvents = eventTable('forgeDocument', {
  onCreated: busEvent<[item: ItemChanges<'forgeDocument'>]>(),
  onUpdated: busEvent<[changes: ItemChanges<'forgeDocument'>]>(),
  onRemove: busEvent<[ids: Readonly<IdMap>]>(),
});
