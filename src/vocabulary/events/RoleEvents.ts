import { eventTable } from '../eventTable';

/** Roles. `onCreated`, `onUpdated`: {id, type, ...changes}; `onDeleted`: {[id]: true}. */
export const RoleEvents = eventTable('role', ['onCreated', 'onUpdated', 'onDeleted']);
