import { port } from './port';

/** Creates the entity contexts and starts their sync. Resolves when they can be used. */
export const startDataSide = port((): Promise<unknown> => new Promise(() => {}));
