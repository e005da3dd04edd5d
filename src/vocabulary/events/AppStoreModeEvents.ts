import { busEvent, eventTable } from '../eventTable';

/** `onSet` comes after every change between the usual and the restore mode. */
export const AppStoreModeEvents = eventTable('store-mode', {
  onSet: busEvent(),
});

/** The same event under its other name. */
export const AppStoreModEvents = { onModeSet: AppStoreModeEvents.onSet } as const;
