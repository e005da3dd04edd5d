import { port } from './port';

/** Covers the whole screen against touches, with a text by its key; the returned function uncovers it. */
export const coverScreen = port((_messageKey?: string): (() => void) => () => {});
