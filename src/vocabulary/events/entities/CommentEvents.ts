import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

export const CommentEvents = eventTable('comment', {
  onUpdated: busEvent<[changes: ItemChanges<'comment'>]>(),
  onDeleted: busEvent<[ids: Readonly<IdMap>]>(),
});
