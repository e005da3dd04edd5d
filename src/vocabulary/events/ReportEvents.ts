import { eventTable } from '../eventTable';

/** Reports. `onCreated`, `onUpdated`: {id, type, ...changes}; `onDeleted`: {[id]: true}. */
export const ReportEvents = eventTable('report', ['onCreated', 'onDeleted', 'onUpdated']);
