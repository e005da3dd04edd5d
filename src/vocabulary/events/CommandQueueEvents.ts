import { eventTable } from '../eventTable';

/** The queue of changes. `noAccess`: the entity's id and the context's name of a refused change. */
export const CommandQueueEvents = eventTable('command-queue', ['noAccess', 'allRequestsDone']);
