import { useEffect, useEffectEvent } from 'react';
import { Route } from '~/page-framework/router/Route';

/** While it is open, a step back in the history closes the dialog or menu, and not the page under it. */
export function useCloseOnBack(isOpen: boolean, onClose: () => void): void {
  const close = useEffectEvent(onClose);
  useEffect(() => (isOpen ? Route.closeOnBack(() => close()) : undefined), [isOpen]);
}
