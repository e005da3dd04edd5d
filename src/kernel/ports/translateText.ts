import { port } from './port';

/** Returns the text of a key in the user's language. The further values fill its "%s" placeholders. */
export const translateText = port((key: string, ..._values: unknown[]): string => key);
