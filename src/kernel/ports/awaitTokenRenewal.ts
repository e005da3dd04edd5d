import { port } from './port';

/**
 * Call after the server has refused `token`. Resolves when it is renewed, the session has ended, or the wait times out.
 */
export const awaitTokenRenewal = port(async (_token: string): Promise<void> => {});
