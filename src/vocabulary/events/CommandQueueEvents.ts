import { busEvent, eventTable } from '../eventTable';

export const CommandQueueEvents = eventTable('command-queue', {
  /** The server has a change. `creation` is the record that it has created. */
  sent: busEvent<[entityId: string, contextName?: string, creation?: object]>(),
  /** The server has taken a change, but no event shows it: it may have stored another value. */
  unconfirmed: busEvent<[entityId: string, contextName: string]>(),
  /** The server has refused a change. `creation` is the record that it was to create. */
  noAccess: busEvent<[entityId: string, contextName: string, creation?: object]>(),
  /** Before `noAccess`: the server keeps what the user has removed. */
  notRemoved: busEvent<[entityId: string, contextName: string]>(),
  allRequestsDone: busEvent<[nothing: null]>(),
});
