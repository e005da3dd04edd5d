import { useSyncExternalStore } from 'react';
import { Broadcast } from '~/kernel/base/Broadcast';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { OnlineCheck } from './OnlineCheck';

function subscribe(redraw: () => void): () => void {
  Broadcast.on(OnlineCheckEvents.changed, redraw);
  return () => void Broadcast.off(OnlineCheckEvents.changed, redraw);
}

/** Whether the server can be reached; redraws the component when that changes. */
export const useOnline = (): boolean => useSyncExternalStore(subscribe, OnlineCheck.isOnline);
