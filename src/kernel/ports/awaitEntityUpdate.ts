import { port } from './port';

/** Resolves when the events so far are in the phone's copy, and the entity contexts have heard of them. */
export const awaitEntityUpdate = port(async (): Promise<void> => {});
