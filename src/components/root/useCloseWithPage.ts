import { useEffect, useEffectEvent } from 'react';
import { Broadcast } from '~/kernel/base/Broadcast';
import { NavigationEvents } from '~/vocabulary/events/NavigationEvents';

/** A page that is left stays drawn, and what it has opened lies outside of it: that would cover the next page. */
export function useCloseWithPage(isOpen: boolean, onClose: () => void): void {
  const close = useEffectEvent(onClose);
  useEffect(() => {
    if (!isOpen) return;
    const listener = () => close();
    Broadcast.on(NavigationEvents.onChanged, listener);
    return () => void Broadcast.off(NavigationEvents.onChanged, listener);
  }, [isOpen]);
}
