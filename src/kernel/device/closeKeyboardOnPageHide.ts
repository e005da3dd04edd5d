import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { Broadcast } from '../base/Broadcast';

const TEXT_FIELDS = ['text', 'email', 'password', 'number', 'search']
  .map((type) => `input[type=${type}]`)
  .concat('input:not([type])', 'textarea')
  .join();

/**
 * Closes a phone's on-screen keyboard whenever a page is hidden, or it would stay over the next. Call once at the
 * start.
 */
export function closeKeyboardOnPageHide(bus = Broadcast): void {
  const phone = globalThis.phoneBridge;
  if (!phone) return;
  bus.on(NavigationEvents.onBeforePageHide, ({ content }) => {
    const field = document.activeElement;
    const roots = Array.from(content ?? []);
    if (field instanceof HTMLElement && field.matches(TEXT_FIELDS) && roots.some((root) => root.contains(field))) {
      field.blur();
    }
    phone.keyboard?.close();
  });
}
