import { busEvent, eventTable } from '../eventTable';

/** `onSet` comes after every change between the usual and the restore mode. */
export const AppStoreModeEvents = eventTable('store-mode', {
  onSet: busEvent(),
});

/** The same event under the name that the newer screens use. */
export const AppStoreModEvents = { onModeSet: AppStoreModeEvents.onSet } as const;
