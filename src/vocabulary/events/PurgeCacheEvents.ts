import { eventTable } from '../eventTable';

/**
 * The purge of offline data. `onPurged`: {error, code}. `pleaseDropCollection` has every collection drop its items and
 * load them again.
 */
export const PurgeCacheEvents = eventTable('purge-cache', ['onBeforePurge', 'onPurged', 'pleaseDropCollection']);
