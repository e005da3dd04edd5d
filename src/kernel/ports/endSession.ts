import { port } from './port';

/** Ends a session that the user did not end himself. A phone keeps his unsent work until his next login. */
export const endSession = port((): void => {});
