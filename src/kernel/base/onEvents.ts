import type { AnyEvent, PayloadOf } from '~/vocabulary/eventTable';
import { Broadcast } from './Broadcast';
import type { Release } from './Release';

/** Calls the listener at each event, until released. Unlike on the bus, returning false stops no other listener. */
export function onEvents<Event extends AnyEvent>(
  events: Event | readonly Event[],
  listener: (payload: PayloadOf<NoInfer<Event>>) => unknown,
): Release {
  const deliver = (payload: PayloadOf<Event>) => void listener(payload);
  Broadcast.on(events, deliver);
  return () => void Broadcast.off(events, deliver);
}
