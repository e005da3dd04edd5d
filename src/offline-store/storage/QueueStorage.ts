import type { Suspend } from '~/kernel/base/Suspend';

/** The list as it is after the change; only a full flush reads its items. */
export interface WholeList {
  readonly length: number;
}

/** Keeps one list on the device: change by change, or as a whole. */
export interface QueueStorage {
  updateItems(all: WholeList, items: readonly unknown[]): void;
  removeItems(all: WholeList, items: readonly unknown[]): void;
  /** Updates and removes in one write. */
  commitItems(all: WholeList, updated: readonly unknown[], removedIds: readonly string[]): void;
  /** Replaces the stored list and its logged changes. Settles once it is written. */
  flushToStorage(all: readonly unknown[]): Suspend;
  dropStorage(): void;
  /** Suspends writing while the collection is refilled, until `startSetData`. */
  waitForSetData(): void;
  startSetData(): void;
  isWorking(): boolean;
}

export interface QueueOptions {
  /** How many entries are kept as single changes; a longer list is stored as a whole. */
  max: number;
  /** Receives the stored list. Collections are called in the order of their priority. */
  onStarted?: (items: readonly unknown[]) => void;
}
