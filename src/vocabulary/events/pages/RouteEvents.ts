import { busEvent, eventTable } from '../../eventTable';

/** The address after "#". */
export const RouteEvents = eventTable('route', {
  changed: busEvent<[address: string]>(),
  /** A page has named in its address what it shows already. */
  replaced: busEvent(),
  beforeChange: busEvent(),
  started: busEvent(),
});
