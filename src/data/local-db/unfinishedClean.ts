import { LsStorage } from '~/kernel/storage/LsStorage';

/** The tables that a clean of the phone's database is to keep. Present from its beginning to its end; the next start finishes it. */
export const unfinishedClean = new LsStorage<readonly string[]>('database-clean');
