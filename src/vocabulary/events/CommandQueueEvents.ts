import { busEvent, eventTable } from '../eventTable';

/** The queue of changes. */
export const CommandQueueEvents = eventTable('command-queue', {
  /** The server has refused a change. */
  noAccess: busEvent<[entityId: string, contextName: string]>(),
  allRequestsDone: busEvent<[nothing: null]>(),
});
