import { port } from './port';

export interface KnownEntity {
  id: string;
  type: string;
  ancestry?: string;
  owner?: string;
  assignUsers?: readonly string[];
}

/** An entity and its ancestors, nearest first, as far as they are in memory. */
export const getKnownAncestors = port((_id: string, _type: string): readonly KnownEntity[] => []);
