import type { ObjectType } from '~/vocabulary/ObjectType';
import { port } from './port';

/** Whether the server lacks changes of this type. A phone then reads its lists from its own copy, also online. */
export const hasUnsentChangesOf = port((_type: ObjectType): Promise<boolean> => Promise.resolve(false));
