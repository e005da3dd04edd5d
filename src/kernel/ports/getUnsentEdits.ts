import type { ObjectType } from '~/vocabulary/ObjectType';
import { port } from './port';

/** The ids of the entities of this type whose latest changes wait on this device. */
export const getUnsentEdits = port((_type: ObjectType): Promise<string[]> => Promise.resolve([]));
