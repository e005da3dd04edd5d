import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

export const AttachmentEvents = eventTable('attachment', {
  onCreated: busEvent<[item: ItemChanges<'attachment'>]>(),
  onUpdated: busEvent<[changes: ItemChanges<'attachment'>]>(),
  onDeleted: busEvent<[ids: Readonly<IdMap>]>(),
});
