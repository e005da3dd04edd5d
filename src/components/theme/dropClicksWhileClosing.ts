import type { MouseEvent } from 'react';

/** React also passes the events of dialogs that are rendered inside this one but stand elsewhere on the page. */
function drop(event: MouseEvent): void {
  if (!event.currentTarget.contains(event.target as Node)) return;
  event.stopPropagation();
  event.preventDefault();
}

/** The second click of a double click finds the button still there while the dialog fades out, and would run its action again. */
export const dropClicksWhileClosing = ({ open }: { open: boolean }) => (open ? {} : { onClickCapture: drop });
