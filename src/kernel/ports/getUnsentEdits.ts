import type { ObjectType } from '~/vocabulary/ObjectType';
import { port } from './port';

/** The ids of the entities of this type that the server knows only as they were: the user's later changes wait on this device. */
export const getUnsentEdits = port((_type: ObjectType): Promise<string[]> => Promise.resolve([]));
