import { port } from './port';

/** Logs the user out: drops the user, purges the offline data and opens the first page. */
export const endSession = port((): void => {});
