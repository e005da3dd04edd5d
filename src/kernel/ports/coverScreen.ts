import { port } from './port';

/** Blocks the whole screen with an overlay that shows a translated message. Returns the function that removes it. */
export const coverScreen = port((_messageKey?: string): (() => void) => () => {});
