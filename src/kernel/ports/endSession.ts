import { port } from './port';

/**
 * Ends a session that the user did not end himself. A phone keeps his unsent work until his next login. `isPurged` says
 * that another window of the browser has ended it.
 */
export const endSession = port((_isPurged?: boolean): void => {});
