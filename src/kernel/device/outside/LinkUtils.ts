import { makeLogger } from '../../base/makeLogger';
import { openWindow } from './openWindow';

const logger = makeLogger('link-utils');

export const LinkUtils = {
  /** Opens an address in a new tab, on a phone also in its own browser. */
  openLinkInNewTab(address: string): void {
    try {
      if (globalThis.phoneBridge?.inAppBrowser) openWindow(address, '_system', '_blank');
      else openWindow(address, '_blank');
    } catch (failure) {
      logger.error('the link could not be opened', failure);
    }
  },
};
