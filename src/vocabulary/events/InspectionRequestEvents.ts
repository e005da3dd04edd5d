import { eventTable } from '../eventTable';

/** Inspection requests. `onCreated`, `onUpdated`: {id, type, ...changes}; `onRemove`: {[id]: true}. */
export const InspectionRequestEvents = eventTable('inspectionRequest', ['onCreated', 'onUpdated', 'onRemove']);
