import { useEffect, useEffectEvent } from 'react';
import { onEvents } from '~/kernel/base/onEvents';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { RouteCommanderEvents } from '~/vocabulary/events/pages/RouteCommanderEvents';

/** What a page shows as a whole. Other arguments of the address name an item, or a popup over the page. */
const PLACES = ['pj', 'view-id', 'form-id', 'checkboard-id'];

/**
 * Closes a menu or dialog when the page changes, or shows another project, view, form or board. It closes a moment
 * later: the same change of the address would withdraw a question that it asks.
 */
export function useCloseWithPage(isOpen: boolean, onClose: () => void): void {
  const close = useEffectEvent(onClose);
  useEffect(() => {
    if (!isOpen) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const closeSoon = () => {
      clearTimeout(timer);
      timer = setTimeout(() => close());
    };
    const releases = [
      onEvents(NavigationEvents.onChanged, closeSoon),
      onEvents(RouteCommanderEvents.onChanged, ({ keys }) => PLACES.some((key) => key in keys) && closeSoon()),
      () => clearTimeout(timer),
    ];
    return () => releases.forEach((release) => release());
  }, [isOpen]);
}
