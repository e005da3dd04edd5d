import { createBrowserStorage } from '~/kernel/storage/createBrowserStorage';

/** What all engines keep on the device. */
export const engineStore = createBrowserStorage('engine-storage', localStorage, 'fenPoint-');
