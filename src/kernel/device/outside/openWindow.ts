import { makeLogger } from '../../base/makeLogger';
import { withoutAsking } from '../../dom/askBeforeLeaving';

const logger = makeLogger('open-window');

function isScript(address: string): boolean {
  try {
    return new URL(address, location.href).protocol === 'javascript:';
  } catch {
    return false;
  }
}

/**
 * Opens an address outside the app: in the phone's browser or a new tab. "_self" is for telephone numbers, which open
 * no page. Refuses "javascript:" addresses, which other users could have written. Returns whether a window has opened.
 */
export function openWindow(address: string, target: '_blank' | '_self' = '_blank'): boolean {
  if (isScript(address)) {
    logger.error('a script is no address to open');
    return false;
  }
  const browser = globalThis.phoneBridge?.inAppBrowser;
  if (browser && target === '_blank') {
    browser.open(address, '_system');
    return true;
  }
  if (target === '_self') return Boolean(withoutAsking(() => window.open(address, target)));
  const opened = window.open(address, target);
  // The new page could put another one in the app's place. With "noopener", `open` would return null.
  if (opened) opened.opener = null;
  return Boolean(opened);
}
