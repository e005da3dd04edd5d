import type { EntityRef } from '~/vocabulary/EntityRef';
import type { ObjectType } from '~/vocabulary/ObjectType';
import { port } from './port';

export interface KnownEntity extends EntityRef {
  owner?: string;
  assignUsers?: readonly string[];
}

/** An entity and its ancestors, nearest first, as far as they are in memory. */
export const getKnownAncestors = port((_id: string, _type: ObjectType): readonly KnownEntity[] => []);
