import type { AnyEvent } from '~/vocabulary/eventTable';
import { Broadcast } from './Broadcast';
import type { Release } from './Release';

/** Calls the listener at once for each event, until released. Unlike on the bus, returning false stops no other listener. */
export function onEvents<Payload>(
  events: AnyEvent | readonly AnyEvent[],
  listener: (payload: Payload) => unknown,
): Release {
  const deliver = (payload: Payload) => void listener(payload);
  Broadcast.on(events, deliver);
  return () => void Broadcast.off(events, deliver);
}
