import { port } from './port';

/** Covers the whole screen against touches; the returned function uncovers it. */
export const coverScreen = port((): (() => void) => () => {});
