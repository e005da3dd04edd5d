import { useEffect, useEffectEvent } from 'react';
import { Broadcast } from '~/kernel/base/Broadcast';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';

/** Closes a menu or dialog when the page changes. It is rendered outside its page, and would cover the next one. */
export function useCloseWithPage(isOpen: boolean, onClose: () => void): void {
  const close = useEffectEvent(onClose);
  useEffect(() => {
    if (!isOpen) return;
    const listener = () => close();
    Broadcast.on(NavigationEvents.onChanged, listener);
    return () => void Broadcast.off(NavigationEvents.onChanged, listener);
  }, [isOpen]);
}
