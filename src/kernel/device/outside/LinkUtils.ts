import { makeLogger } from '../../base/makeLogger';
import { openWindow } from './openWindow';

const logger = makeLogger('link-utils');

export const LinkUtils = {
  /** Opens an address in a new tab, on a phone in its own browser. */
  openLinkInNewTab(address: string): void {
    try {
      openWindow(address);
    } catch (failure) {
      logger.error('the link could not be opened', failure);
    }
  },
};
