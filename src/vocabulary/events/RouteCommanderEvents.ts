import { eventTable } from '../eventTable';

/**
 * Arguments of the address. Each event: {alias, keys}, the current page's id and a map from argument to value, true
 * for removed ones.
 */
export const RouteCommanderEvents = eventTable('route-commander', ['onSets', 'onChanged', 'onRemoved']);
