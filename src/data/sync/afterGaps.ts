import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';

/**
 * Calls `forget` whenever a socket is open again. For what is kept until an event changes it: a browser never hears of the
 * events that the platform server has raised meanwhile.
 */
export function afterGaps(forget: () => void, bus: EventBus = Broadcast): void {
  let hasClosed = false;
  // Offline, the app closes its sockets itself, and no `onSocketClose` follows.
  bus.on([WebsocketEvents.onSocketClose, OnlineCheckEvents.offline], () => void (hasClosed = true));
  const onOpen = () => {
    if (hasClosed) forget();
  };
  bus.on(WebsocketEvents.onSocketOpen, onOpen, undefined, true);
}
