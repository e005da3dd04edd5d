import { eventTable } from '../eventTable';

/** Relations between sheets. `onUpdated`: {id, type, ...changes}; `onDeleted`: {[id]: true}. */
export const RelationEvents = eventTable('sheetRelation', ['onUpdated', 'onDeleted']);
