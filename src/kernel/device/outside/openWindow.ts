import { makeLogger } from '../../base/makeLogger';

const logger = makeLogger('open-window');

function isScript(address: string): boolean {
  try {
    return new URL(address, location.href).protocol === 'javascript:';
  } catch {
    return false;
  }
}

/**
 * Opens an address outside the app; on a phone, "_system" is the system browser. "_self" is for telephone numbers, which
 * open no page. Refuses "javascript:" addresses, because addresses come from records that other users have written.
 */
export function openWindow(address: string, ...targets: ('_blank' | '_self' | '_system')[]): void {
  if (isScript(address)) return logger.error('a script is no address to open');
  const browser = globalThis.phoneBridge?.inAppBrowser;
  for (const target of targets) {
    if (target === '_system' && browser) browser.open(address, target);
    else window.open(address, target);
  }
}
