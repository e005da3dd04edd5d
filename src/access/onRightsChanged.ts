import { Broadcast } from '~/kernel/base/Broadcast';
import { RIGHTS_EVENTS } from '~/vocabulary/events/RIGHTS_EVENTS';

/** Calls the listener whenever access checks may answer differently. Returns what ends it. */
export function onRightsChanged(listener: () => void, bus = Broadcast): () => void {
  // A listener of the bus that returns false would stop those behind it.
  const follow = () => {
    listener();
  };
  bus.on(RIGHTS_EVENTS, follow);
  return () => void bus.off(RIGHTS_EVENTS, follow);
}
