import { eventTable } from '../eventTable';

/**
 * `parentWasRemoved`, `parentWasMoved`: the entity types below it, whose caches are to be emptied. `sendCommands` asks
 * for the stored commands to be sent for diagnosis.
 */
export const SyncServiceEvents = eventTable('sync-service', ['parentWasRemoved', 'parentWasMoved', 'sendCommands']);
