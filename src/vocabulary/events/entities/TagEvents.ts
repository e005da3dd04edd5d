import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

export const TagEvents = eventTable('tag', {
  onCreate: busEvent<[item: ItemChanges<'tag'>]>('onTagCreate'),
  onUpdate: busEvent<[changes: ItemChanges<'tag'>]>('onTagUpdate'),
  onRemove: busEvent<[ids: Readonly<IdMap>]>('onTagRemove'),
});
