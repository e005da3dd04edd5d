import { eventTable } from '../eventTable';

/** Organisations. `onUpdated`: {id, type, ...changes}, or {[id]: true} of the older list; `onDeleted`: {[id]: true}. */
export const OrganizationEvents = eventTable('organization', ['onUpdated', 'onDeleted']);
