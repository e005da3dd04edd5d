import { busEvent, eventTable } from '../../eventTable';

/** The address after "#". */
export const RouteEvents = eventTable('route', {
  changed: busEvent<[address: string]>(),
  beforeChange: busEvent(),
  started: busEvent(),
});
