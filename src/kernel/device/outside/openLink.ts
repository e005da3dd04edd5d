import { openWindow } from './openWindow';

/**
 * Opens what the user has tapped: a telephone number in this window, which stays, and all else in a new one or in the
 * phone's own browser.
 */
export function openLink(address: string): void {
  if (/^tel(prompt)?:/.test(address)) openWindow(address, '_self');
  else openWindow(address);
}
