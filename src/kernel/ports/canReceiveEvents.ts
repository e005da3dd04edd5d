import { port } from './port';

/** Whether the event sockets are open to the server's events. */
export const canReceiveEvents = port((): boolean => false);
