import { busEvent, eventTable } from '../eventTable';

/** What listeners may read of the socket's own event. */
export interface SocketEvent {
  target: { url: string };
}

/** Whose commands the socket brings. */
interface Subscription {
  id: string;
  type: string;
}

/** The event sockets of all servers. */
export const WebsocketEvents = eventTable('websocket', {
  onSocketOpen: busEvent<[event: SocketEvent, subscription: Subscription]>(),
  onSocketError: busEvent<[event: SocketEvent, subscription: Subscription]>(),
  onSocketClose: busEvent<[event: SocketEvent, subscription: Subscription]>(),
  onMessage: busEvent<[event: SocketEvent & { data: string }, subscription: Subscription]>(),
});
