import { isFocusable } from 'tabbable';
import { isTextField } from '~/kernel/dom/isTextField';
import { Navigation } from './Navigation';

const PRESSING_KEYS = ['Enter', ' '];

/** The text field that had the focus last. */
let field: HTMLElement | null = null;
/** What had the focus when the last key went down, or null after a tap. */
let pressed: EventTarget | null = document.body;

/** Gives it to the last field of the open dialog, the dialog, or the page's heading: hidden ones do not take it. */
function restore(): void {
  const dialogs = Array.from(document.querySelectorAll<HTMLElement>('[role=dialog]')).reverse();
  const places = dialogs.flatMap((dialog) => (dialog.contains(field) ? [field, dialog] : [dialog]));
  const heading = Navigation.getCurrentPage()?.content?.find('h1').attr('tabindex', -1)[0];
  for (const place of [...places, heading]) {
    if (document.activeElement === document.body) place?.focus({ preventScroll: true });
  }
}

/** A held key must not press what has got the focus meanwhile: it would delete row after row. */
function onKeyDown(event: KeyboardEvent): void {
  if (!event.repeat) pressed = event.target;
  else if (event.target !== pressed && PRESSING_KEYS.includes(event.key)) {
    event.preventDefault();
    event.stopImmediatePropagation();
  }
}

/**
 * When the focused element is removed, hidden or disabled, the browser gives the focus to the body, and the next Tab or
 * Escape leads nowhere. For those who use the keyboard, it goes to the open dialog or the page's heading.
 */
export const LostFocus = {
  install(): void {
    addEventListener('keydown', onKeyDown, true);
    // After a tap, a phone would open its keyboard.
    addEventListener('pointerdown', () => void (pressed = null), true);
    addEventListener('focusout', ({ target, relatedTarget }) => {
      const lost = target as HTMLElement;
      if (isTextField(lost)) field = lost;
      if (relatedTarget) return;
      setTimeout(() => {
        const isLeft = lost.isConnected && isFocusable(lost);
        if (pressed && !isLeft) restore();
      });
    });
  },
};
