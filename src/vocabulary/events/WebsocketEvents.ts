import { eventTable } from '../eventTable';

/**
 * The event sockets of all servers. Each event: the socket's event, whose target has the address, and the
 * subscription.
 */
export const WebsocketEvents = eventTable('websocket', ['onSocketOpen', 'onSocketError', 'onSocketClose', 'onMessage']);
