import type { MouseEvent } from 'react';

/** React events pass through portals too, and a dialog that was opened from this one may stay open. */
function drop(event: MouseEvent): void {
  if (!event.currentTarget.contains(event.target as Node)) return;
  event.stopPropagation();
  event.preventDefault();
}

/** A dialog, sheet or menu can still be clicked while it fades out, so a double click would run an action twice. */
export const dropClicksWhileClosing = ({ open }: { open: boolean }) => (open ? {} : { onClickCapture: drop });
