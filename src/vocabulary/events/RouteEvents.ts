import { eventTable } from '../eventTable';

/** The address after "#". `changed`: the new one. */
export const RouteEvents = eventTable('route', ['changed', 'beforeChange', 'started']);
