import { port } from './port';

/** Makes the entity contexts and what keeps them current. Resolves when they can be used. */
export const startDataSide = port((): Promise<unknown> => new Promise(() => {}));
