import { useEffect, useEffectEvent } from 'react';
import { onEvents } from '~/kernel/base/onEvents';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { RouteCommanderEvents } from '~/vocabulary/events/pages/RouteCommanderEvents';

/**
 * Closes a menu or dialog when the page changes, or shows another view. It is rendered outside its page, and would cover what comes
 * next.
 */
export function useCloseWithPage(isOpen: boolean, onClose: () => void): void {
  const close = useEffectEvent(onClose);
  useEffect(() => {
    if (!isOpen) return;
    const releases = [
      onEvents(NavigationEvents.onChanged, () => close()),
      onEvents(RouteCommanderEvents.onChanged, ({ keys }) => 'view-id' in keys && close()),
    ];
    return () => releases.forEach((release) => release());
  }, [isOpen]);
}
