import { busEvent, eventTable } from '../eventTable';

/** The queue of changes. */
export const CommandQueueEvents = eventTable('command-queue', {
  /** The server has a change. */
  sent: busEvent<[entityId: string]>(),
  /** A change has failed, and will be sent again or dropped. Events that came meanwhile may have taken it off the phone. */
  failed: busEvent<[entityId: string, contextName: string]>(),
  /** The server has refused a change. `creation` is the record that it was to create. */
  noAccess: busEvent<[entityId: string, contextName: string, creation?: object]>(),
  allRequestsDone: busEvent<[nothing: null]>(),
});
