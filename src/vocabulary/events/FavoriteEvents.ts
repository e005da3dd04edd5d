import { eventTable } from '../eventTable';

/**
 * Favourites. `onUpdated`: {id, type, ...changes}; `onDeleted`: {[id]: true}; the older list raises both without
 * payload.
 */
export const FavoriteEvents = eventTable('favorite', ['onUpdated', 'onDeleted']);
