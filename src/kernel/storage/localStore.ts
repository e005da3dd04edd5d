import { createBrowserStorage } from './createBrowserStorage';

/** Values that survive a restart. */
export const localStore = createBrowserStorage('local-storage', localStorage);
