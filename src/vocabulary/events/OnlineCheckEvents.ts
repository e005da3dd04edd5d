import { eventTable } from '../eventTable';

/** Whether the server can be reached. `changed` carries the new state, `offline` true when the app was paused. */
export const OnlineCheckEvents = eventTable('online-check', ['changed', 'checked', 'online', 'offline']);
