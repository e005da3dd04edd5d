import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { Broadcast } from '../base/Broadcast';
import { port } from './port';

/**
 * Calls back whenever the older stream has nothing left to send, and at once if that is so now. Until the port is
 * filled, calls back whenever the app goes online.
 */
export const onReadyToSend = port((callback: () => void): void => {
  Broadcast.on(OnlineCheckEvents.online, () => callback());
});
