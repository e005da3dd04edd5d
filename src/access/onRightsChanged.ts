import { Broadcast } from '~/kernel/base/Broadcast';
import { PermissionEvents } from '~/vocabulary/events/PermissionEvents';

const EVENTS = [PermissionEvents.onUpdated, PermissionEvents.onDeleted, PermissionEvents._onReady];

/** Calls the listener whenever access checks may answer differently. Returns what ends it. */
export function onRightsChanged(listener: () => void, bus = Broadcast): () => void {
  // A listener of the bus that returns false would stop those behind it.
  const follow = () => {
    listener();
  };
  bus.on(EVENTS, follow);
  return () => void bus.off(EVENTS, follow);
}
