import type { StreamQueueItem } from './StreamQueueItem';

/** Keeps the unsent commands over a restart. Each change comes with the whole list as it is then. */
export interface StreamStorage {
  updateItems(all: readonly StreamQueueItem[], changed: StreamQueueItem): void;
  removeItems(all: readonly StreamQueueItem[], removed: StreamQueueItem): void;
  dropStorage(): void;
}

/** Opens the storage, which hands over what it has once it has read it. */
export type OpenStreamStorage = (onStarted: (items: readonly StreamQueueItem[]) => void) => StreamStorage;

/** A browser keeps nothing. */
export const openEmptyStorage: OpenStreamStorage = () => ({
  updateItems() {},
  removeItems() {},
  dropStorage() {},
});
