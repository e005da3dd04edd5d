import { DeviceOs } from '../base/DeviceOs';
import { platform } from '../base/platform';
import { openWindow } from './openWindow';

/** On Android a plain link would replace the app in its web view: called at the start, sends links to the phone's browser. */
export function openLinksOutside(isAndroidPhone = platform.isNative && DeviceOs.os() === DeviceOs.TYPE_ANDROID): void {
  if (!isAndroidPhone) return;
  document.addEventListener(
    'click',
    (event) => {
      const address = (event.target as Element).closest?.('a')?.href;
      // Those with "#" lead to the app's own pages.
      if (!address || address.includes('#')) return;
      event.preventDefault();
      event.stopPropagation();
      openWindow(address, '_system');
    },
    true,
  );
}
