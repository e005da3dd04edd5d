import type { StreamQueueItem } from './StreamQueueItem';

/** Keeps the unsent commands over a restart. `all` is the whole queue after the change. */
export interface StreamStorage {
  updateItems(all: readonly StreamQueueItem[], changed: StreamQueueItem): void;
  removeItems(all: readonly StreamQueueItem[], removed: StreamQueueItem): void;
  dropStorage(): void;
}

/** Opens the storage, which calls `onStarted` once it has read the stored commands. */
export type OpenStreamStorage = (onStarted: (items: readonly StreamQueueItem[]) => void) => StreamStorage;

/** A browser keeps nothing. */
export const openEmptyStorage: OpenStreamStorage = () => ({
  updateItems() {},
  removeItems() {},
  dropStorage() {},
});
