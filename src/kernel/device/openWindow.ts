import { makeLogger } from '../base/makeLogger';

const logger = makeLogger('open-window');

function isScript(address: string): boolean {
  try {
    return new URL(address, location.href).protocol === 'javascript:';
  } catch {
    return false;
  }
}

/**
 * Opens an address outside of the app; on a phone "_system" is its own browser. The addresses come from records that others
 * have written: one that would run a script in the app is not opened.
 */
export function openWindow(address: string, ...targets: ('_blank' | '_system')[]): void {
  if (isScript(address)) return logger.error('a script is no address to open');
  const browser = globalThis.phoneBridge?.inAppBrowser;
  for (const target of targets) {
    if (target === '_system' && browser) browser.open(address, target);
    else window.open(address, target);
  }
}
