import { port } from './port';

/** After the server has refused this token: waits until it is renewed, the session is ended, or neither is to be expected. */
export const awaitSessionCare = port(async (_token: string): Promise<void> => {});
