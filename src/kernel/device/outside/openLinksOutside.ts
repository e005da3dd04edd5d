import { DeviceOs } from '../../base/DeviceOs';
import { platform } from '../../base/platform';
import { openWindow } from './openWindow';

/**
 * Opens links in the phone's browser: on Android a plain link would replace the app in its web view. Call once at the
 * start.
 */
export function openLinksOutside(isAndroidPhone = platform.isNative && DeviceOs.os() === DeviceOs.TYPE_ANDROID): void {
  if (!isAndroidPhone) return;
  document.addEventListener(
    'click',
    (event) => {
      const address = (event.target as Element).closest?.('a')?.href;
      // Links with "#" lead to the app's own pages.
      if (!address || address.includes('#')) return;
      event.preventDefault();
      event.stopPropagation();
      openWindow(address);
    },
    true,
  );
}
