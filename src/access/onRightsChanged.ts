import { Broadcast } from '~/kernel/base/Broadcast';
import { RIGHTS_EVENTS } from '~/vocabulary/events/RIGHTS_EVENTS';

/**
 * Calls the listener whenever the result of an access check may have changed. Returns the function that unsubscribes.
 */
export function onRightsChanged(listener: () => void, bus = Broadcast): () => void {
  // Drops the listener's result: returning false would stop the bus's other listeners.
  const follow = () => {
    listener();
  };
  bus.on(RIGHTS_EVENTS, follow);
  return () => void bus.off(RIGHTS_EVENTS, follow);
}
