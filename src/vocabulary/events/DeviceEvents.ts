import { busEvent, eventTable } from '../eventTable';

export const DeviceEvents = eventTable('device', {
  _ready: busEvent(),
  pause: busEvent<[bridgeEvent: Event]>(),
  resume: busEvent<[bridgeEvent: Event]>(),
  menubutton: busEvent<[bridgeEvent: Event]>(),
  searchbutton: busEvent<[bridgeEvent: Event]>(),
});
