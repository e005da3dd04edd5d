import { busEvent, eventTable } from '../eventTable';

/** The purge of offline data. */
export const PurgeCacheEvents = eventTable('purge-cache', {
  onBeforePurge: busEvent(),
  onPurged: busEvent<[outcome: { error: boolean; code: number }]>(),
  /** Asks every collection to drop its items and load them again. */
  pleaseDropCollection: busEvent(),
});
