import { MongoIdClass } from '~/kernel/ids/MongoId';
import { engineStore } from './engineStore';

const ids = new MongoIdClass(engineStore);

/** An id for a figure, of the same form as the app's. */
export const guid = (): string => ids.create();
