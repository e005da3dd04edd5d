import type { KeyboardEvent } from 'react';
import { tabbable } from 'tabbable';

const STEPS: Readonly<Record<string, number>> = { ArrowDown: 1, ArrowUp: -1 };

/**
 * The keys of a list under a search field: the arrows go from the field through the rows, and Tab leaves the rows at
 * once, since there may be thousands of them before the next button.
 */
export function moveThroughRows(event: KeyboardEvent<HTMLElement>, rows: HTMLElement | null): void {
  const focused = event.target as HTMLElement;
  // The keys of a row's menu come here too, though it lies elsewhere in the page.
  if (!rows || !event.currentTarget.contains(focused)) return;
  if (event.key === 'Tab' && rows.contains(focused)) {
    // The browser then takes its own step, from the outermost row.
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
