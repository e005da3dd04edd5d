import { busEvent, eventTable } from '../eventTable';

/** The queue of changes. */
export const CommandQueueEvents = eventTable('command-queue', {
  /** The server has a change. */
  sent: busEvent<[entityId: string]>(),
  /** The server has refused a change. */
  noAccess: busEvent<[entityId: string, contextName: string]>(),
  allRequestsDone: busEvent<[nothing: null]>(),
});
