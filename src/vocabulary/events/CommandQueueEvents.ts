import { busEvent, eventTable } from '../eventTable';

/** The queue of changes. */
export const CommandQueueEvents = eventTable('command-queue', {
  /** The server has a change. */
  sent: busEvent<[entityId: string]>(),
  /** The server has refused a change. `creation` is the record that it was to create. */
  noAccess: busEvent<[entityId: string, contextName: string, creation?: object]>(),
  allRequestsDone: busEvent<[nothing: null]>(),
});
