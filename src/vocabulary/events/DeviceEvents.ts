import { eventTable } from '../eventTable';

/** What the phone tells; all but `_ready` carry the bridge's event. */
export const DeviceEvents = eventTable('device', ['_ready', 'pause', 'resume', 'menubutton', 'searchbutton']);
