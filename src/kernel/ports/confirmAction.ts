import { port } from './port';

/** Asks the user a question, given its translation key. Resolves to false until the port is filled. */
export const confirmAction = port((_question: string): Promise<boolean> => Promise.resolve(false));
