import { port } from './port';

/** The ids of the entities that the server does not know yet: their creation waits among the user's changes. */
export const getUnsentCreations = port((): Promise<ReadonlySet<string>> => Promise.resolve(new Set<string>()));
