import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

export const FeedEvents = eventTable('feed', {
  onCreated: busEvent<[item: ItemChanges<'feed'>]>('onircr'),
  onDeleted: busEvent<[ids: Readonly<IdMap>]>(),
  onUpdated: busEvent<[changes: ItemChanges<'feed'>]>(),
});
