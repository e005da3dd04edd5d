import { port } from './port';

/** Sends the logout to the server. */
export const endServerSession = port((): Promise<unknown> => Promise.resolve());
