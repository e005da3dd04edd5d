import { AppConfig } from '../config/AppConfig';

/** Matches an address that begins with a scheme or with "//". */
const FULL_ADDRESS = /^(?:[a-z][a-z\d+.-]*:|\/\/)/i;

export const StorageHelper = {
  /**
   * Returns the address of a file in the file storage. A full address is unchanged: copying an entity converts it
   * again.
   */
  toStorageUrl(url: string): string {
    if (!url || FULL_ADDRESS.test(url)) return url;
    return `${AppConfig.server.storageUrl.replace(/\/$/, '')}/${url.replace(/^\//, '')}`;
  },
};
