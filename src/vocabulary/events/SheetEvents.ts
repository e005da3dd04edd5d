import { eventTable } from '../eventTable';

/** Sheets of plans. `onUpdated`: {id, type, ...changes}; `onDeleted`: {[id]: true}. */
export const SheetEvents = eventTable('sheet', ['onUpdated', 'onDeleted']);
