import { busEvent, eventTable } from '../eventTable';

/** The last received command of each entry. */
export const CommandStorageEvents = eventTable('command-storage', {
  onSaved: busEvent<[entryId: string]>(),
});
