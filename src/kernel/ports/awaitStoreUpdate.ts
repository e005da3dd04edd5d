import { port } from './port';

/** Resolves when the older store has applied the events that have come so far. It takes long messages in slices. */
export const awaitStoreUpdate = port(async (): Promise<void> => {});
