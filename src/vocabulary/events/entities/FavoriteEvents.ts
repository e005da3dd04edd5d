import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

/** Favourites. The older collection raises both events without a payload. */
export const FavoriteEvents = eventTable('favorite', {
  onUpdated: busEvent<[changes?: ItemChanges<'favorite'>]>(),
  onDeleted: busEvent<[ids?: Readonly<IdMap>]>(),
});
