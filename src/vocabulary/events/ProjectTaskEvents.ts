import { eventTable } from '../eventTable';

/**
 * Tasks. `onCreated`: the task; `onUpdated`: {id, type, ...changes} and the id of the server's event, null for a
 * change made here; `onDeleted`, `onBeforeDeleted`: {[id]: true}.
 */
export const ProjectTaskEvents = eventTable('task', [
  'onCreated',
  'onUpdated',
  'onDeleted',
  'onBeforeDeleted',
  'onLocalCreated',
]);
