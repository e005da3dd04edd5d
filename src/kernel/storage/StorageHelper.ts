import { AppConfig } from '../config/AppConfig';

/** A scheme, or an address that takes the page's. */
const FULL_ADDRESS = /^(?:[a-z][a-z\d+.-]*:|\/\/)/i;

export const StorageHelper = {
  /** The address of a file in the file storage. A full address stays: entities are converted again when copied. */
  toStorageUrl(url: string): string {
    if (!url || FULL_ADDRESS.test(url)) return url;
    return `${AppConfig.server.storageUrl.replace(/\/$/, '')}/${url.replace(/^\//, '')}`;
  },
};
