import { createBrowserStorage } from '~/kernel/storage/createBrowserStorage';

/** The local storage that all engines share. */
export const engineStore = createBrowserStorage('engine-storage', localStorage, 'fenPoint-');
