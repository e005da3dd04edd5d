import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import type { Release } from '~/kernel/base/Release';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';

/**
 * Calls `forget` whenever a socket is open again, until released. For what is kept until an event changes it: a browser
 * never hears of the events that the platform server has raised meanwhile.
 */
export function afterGaps(forget: () => void, bus: EventBus = Broadcast): Release {
  // An app that starts without a connection reads items before its first socket opens.
  let hasClosed = !OnlineCheck.isOnline();
  // Offline, the app closes its sockets itself, and no `onSocketClose` follows.
  const closings = [WebsocketEvents.onSocketClose, OnlineCheckEvents.offline];
  const onClose = () => void (hasClosed = true);
  bus.on(closings, onClose);
  const onOpen = () => {
    if (hasClosed) forget();
  };
  bus.on(WebsocketEvents.onSocketOpen, onOpen, undefined, true);
  return () => void bus.off(closings, onClose).off(WebsocketEvents.onSocketOpen, onOpen);
}
