import { eventTable } from '../eventTable';

/** `onSaved`: the entry whose last received command has changed. */
export const CommandStorageEvents = eventTable('command-storage', ['onSaved']);
