import { busEvent, eventTable } from '../eventTable';

export type OnlineState = 'online' | 'offline';

/** Whether the server can be reached. */
export const OnlineCheckEvents = eventTable('online-check', {
  changed: busEvent<[state: OnlineState]>(),
  checked: busEvent(),
  online: busEvent(),
  offline: busEvent<[isAppPaused: boolean]>(),
});
