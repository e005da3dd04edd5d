import { port } from './port';

/** Whether a phone's copy has all that the events have announced. Always true in a browser. */
export const isCopyCurrent = port(() => true);
