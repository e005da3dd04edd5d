import { port } from './port';

/** Loads the pages behind the login, with their templates and words. Resolves when they are registered. */
export const loadPages = port((): Promise<void> => Promise.resolve());
