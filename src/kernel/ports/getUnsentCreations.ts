import { port } from './port';

interface Creation {
  id: string;
  type?: string;
  ancestry?: string;
}

type Creations = ReadonlyMap<string, Creation | undefined>;

/** By their ids, the entities that the server does not know yet. Those that have been deleted since are undefined. */
export const getUnsentCreations = port((): Promise<Creations> => Promise.resolve(new Map()));
