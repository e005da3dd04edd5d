import { port } from './port';

/**
 * Removes every row of the phone's database, unsent changes included. Resolves to false if that has failed. Until the
 * port is filled, a mark in the database lets its next start empty it.
 */
export const emptyDatabase = port((): Promise<boolean> => Promise.resolve(true));
