import { port } from './port';

/**
 * Removes every row of the phone's database, unsent changes included. Resolves to false if that has failed. Until the port is filled
 * the database is not in use, and a mark in it lets its next start empty it.
 */
export const emptyDatabase = port((): Promise<boolean> => Promise.resolve(true));
