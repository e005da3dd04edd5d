import { port } from './port';

/** The text of a key in the user's language; "%s" marks take the further values. */
export const translateText = port((key: string, ..._values: unknown[]): string => key);
