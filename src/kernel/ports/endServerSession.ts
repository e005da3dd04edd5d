import { port } from './port';

/** Tells the server that the user leaves. */
export const endServerSession = port((): Promise<unknown> => Promise.resolve());
