import type { MouseEvent } from 'react';

/** The longest pause within a double click. */
const DOUBLE_CLICK_MS = 400;
let removedAt = -Infinity;

/**
 * Makes the click listener of a button that removes a row or a tile without a question. The next one moves to its place, and
 * the second click of a double click would remove that, too.
 */
export const removeOnce =
  (remove: () => unknown) =>
  ({ timeStamp }: MouseEvent): void => {
    if (timeStamp - removedAt < DOUBLE_CLICK_MS) return;
    removedAt = timeStamp;
    remove();
  };
