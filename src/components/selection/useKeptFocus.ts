import { type MouseEvent, useEffect, useRef } from 'react';
import { tabbable } from 'tabbable';

/**
 * Keeps the focus inside a field when the button that changed its value is removed by that change. Otherwise keyboard
 * users would start again from the top of the page. Returns a click listener to put on the field.
 */
export function useKeptFocus(): (event: MouseEvent<HTMLElement>) => void {
  const press = useRef<{ field: HTMLElement; button: Element }>(undefined);

  useEffect(() => {
    if (!press.current || press.current.button.isConnected) return;
    const { field } = press.current;
    press.current = undefined;
    const focused = document.activeElement;
    // The dialog in which the value was chosen holds the focus until it has faded.
    const isFading = focused?.closest('.MuiModal-root')?.contains(field) === false;
    if (focused === document.body || isFading) tabbable(field)[0]?.focus({ preventScroll: true });
  });

  return ({ currentTarget, target }) => void (press.current = { field: currentTarget, button: target as Element });
}
