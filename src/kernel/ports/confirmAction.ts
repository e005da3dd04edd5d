import { port } from './port';

/** Asks the user a question by translation key. Refused until there is a screen to ask on. */
export const confirmAction = port((_question: string): Promise<boolean> => Promise.resolve(false));
