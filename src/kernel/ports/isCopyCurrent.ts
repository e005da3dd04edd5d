import { port } from './port';

/** Whether a phone's copy has what the events so far have only hinted at, and is not being read anew. Always true in a browser. */
export const isCopyCurrent = port(() => true);
