import { createBrowserStorage } from './createBrowserStorage';

/** Values that last as long as the browser tab. */
export const sessionStore = createBrowserStorage('session-storage', sessionStorage);
