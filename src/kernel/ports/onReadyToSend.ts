import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { Broadcast } from '../base/Broadcast';
import { port } from './port';

/**
 * Calls back whenever the older stream has nothing left to send, and at once when that is so now. Until there is such a
 * stream: whenever the server comes within reach.
 */
export const onReadyToSend = port((callback: () => void): void => {
  Broadcast.on(OnlineCheckEvents.online, () => callback());
});
