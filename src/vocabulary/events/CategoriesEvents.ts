import { eventTable } from '../eventTable';

/** Task categories. `onUpdated`: {id, type, ...changes}; `onDeleted`: {[id]: true}. */
export const CategoriesEvents = eventTable('category', ['onUpdated', 'onDeleted']);
