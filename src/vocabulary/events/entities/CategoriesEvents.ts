import { busEvent, eventTable } from '../../eventTable';
import type { ChangesOrIds, IdMap } from '../../payloads';

export const CategoriesEvents = eventTable('category', {
  onUpdated: busEvent<[update: ChangesOrIds<'category'>]>(),
  onDeleted: busEvent<[ids: Readonly<IdMap>]>(),
});
