import type { KeyboardEvent } from 'react';
import { tabbable } from 'tabbable';

const STEPS: Readonly<Record<string, number>> = { ArrowDown: 1, ArrowUp: -1 };

/**
 * Keyboard handling for a list under a search field. The arrows move from the field through the rows. Tab skips the
 * remaining rows, since there may be thousands before the next button.
 */
export function moveThroughRows(event: KeyboardEvent<HTMLElement>, rows: HTMLElement | null): void {
  const focused = event.target as HTMLElement;
  // Key events from a row's menu bubble here through its portal.
  if (!rows || !event.currentTarget.contains(focused)) return;
  if (event.key === 'Tab' && rows.contains(focused)) {
    // Focuses the last row (the first with Shift), so that the browser's own Tab step leaves the list.
    tabbable(rows)
      .at(event.shiftKey ? 0 : -1)
      ?.focus({ preventScroll: true });
  }
  const step = STEPS[event.key];
  if (!step) return;
  const stops = tabbable(event.currentTarget);
  event.preventDefault();
  stops[stops.indexOf(focused) + step]?.focus();
}
