import { DeviceEvents } from '~/vocabulary/events/DeviceEvents';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { Broadcast } from '../base/Broadcast';

const TEXT_FIELDS = ['text', 'email', 'password', 'number', 'search', 'tel']
  .map((type) => `input[type=${type}]`)
  .concat('input:not([type])', 'textarea')
  .join();

function leaveTextField(isIn: (field: Element) => boolean = () => true): void {
  const field = document.activeElement;
  if (field instanceof HTMLElement && field.matches(TEXT_FIELDS) && isIn(field)) field.blur();
}

/**
 * Closes a phone's on-screen keyboard whenever a page is hidden, or it would stay over the next. Call once at the
 * start. A user who puts the app away leaves his field, too: many save their text only then, and the phone may end the
 * app before he returns.
 */
export function closeKeyboardOnPageHide(bus = Broadcast): void {
  const phone = globalThis.phoneBridge;
  if (!phone) return;
  bus.on(NavigationEvents.onBeforePageHide, ({ content }) => {
    const roots = Array.from(content ?? []);
    leaveTextField((field) => roots.some((root) => root.contains(field)));
    phone.keyboard?.close();
  });
  bus.on(DeviceEvents.pause, () => leaveTextField());
}
