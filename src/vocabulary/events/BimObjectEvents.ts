import { eventTable } from '../eventTable';

/**
 * Objects of building models. `onUpdated`: {id, type, ...changes}; `onDeleted`: {[id]: true}. `onDoneLocalProcessed`
 * has the shown object drawn again.
 */
export const BimObjectEvents = eventTable('bimObject', ['onUpdated', 'onDeleted', 'onDoneLocalProcessed']);
