import { MongoId } from '~/kernel/ids/MongoId';

export const SyncProgressUtils = {
  /** A name for one piece of work, such as a batch of events. */
  generateUniqName: (syncName: string, suffix: string): string => `${MongoId.create()}-${syncName}-${suffix}`,
};
