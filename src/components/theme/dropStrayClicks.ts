import type { MouseEvent } from 'react';

/** The dialogs, sheets, menus and lists in which a first click has been made. */
const clicked = new WeakSet<EventTarget>();

/** React events pass through portals too, and a dialog that was opened from this one may stay open. */
function drop(event: MouseEvent): void {
  if (!event.currentTarget.contains(event.target as Node)) return;
  event.stopPropagation();
  event.preventDefault();
}

/** Two quick taps count as a double one although they meant different places. */
const isTap = ({ nativeEvent }: MouseEvent) => (nativeEvent as PointerEvent).pointerType === 'touch';

function dropSecondClick(event: MouseEvent): void {
  if (event.detail < 2 || isTap(event)) clicked.add(event.currentTarget);
  else if (!clicked.has(event.currentTarget)) drop(event);
}

/**
 * The second click of a double click would close the dialog, sheet or menu that the first one has opened, or press a
 * button in it. While one fades out it can still be clicked, and an action would run twice.
 *
 * In a list that takes the place of another, the second click would choose a row. Such a list is always `open`.
 */
export const dropStrayClicks = ({ open }: { open: boolean }) => ({ onClickCapture: open ? dropSecondClick : drop });
