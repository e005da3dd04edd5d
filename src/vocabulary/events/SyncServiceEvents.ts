import { busEvent, eventTable } from '../eventTable';

/** The following of server events. A removed or moved parent names the entity types below it. */
export const SyncServiceEvents = eventTable('sync-service', {
  parentWasRemoved: busEvent<[types: readonly string[]]>(),
  parentWasMoved: busEvent<[types: readonly string[]]>(),
  /** The main server does not know any more what a phone has missed. */
  historyLost: busEvent(),
  /** Asks for the stored commands to be sent for diagnosis. */
  sendCommands: busEvent(),
});
