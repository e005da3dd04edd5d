import { startDataSide } from '~/kernel/ports/startDataSide';
import { makeStartGate } from './makeStartGate';

/** Resolves when entities can be read and written; never rejects. */
export const awaitStartContexts = makeStartGate(() => startDataSide());
