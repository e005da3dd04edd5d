import type { Suspend } from '~/kernel/base/Suspend';

/** The list as it is after the change; only a full flush reads its items. */
export interface WholeList {
  readonly length: number;
}

/** Keeps one list on the device: change by change, or as a whole. */
export interface QueueStorage {
  updateItems(all: WholeList, items: readonly unknown[]): void;
  removeItems(all: WholeList, items: readonly unknown[]): void;
  /** Both in one write; the removed ones are named by their ids. */
  commitItems(all: WholeList, updated: readonly unknown[], removedIds: readonly string[]): void;
  /** The list becomes the new base. Settles once it is stored. */
  flushToStorage(all: readonly unknown[]): Suspend;
  dropStorage(): void;
  /** While the owner fills its list anew nothing is written; `startSetData` ends that. */
  waitForSetData(): void;
  startSetData(): void;
  isWorking(): boolean;
}

export interface QueueOptions {
  /** How many entries are kept as single changes; a longer list is stored as a whole. */
  max: number;
  /** The stored list, once it is this collection's turn. */
  onStarted?: (items: readonly unknown[]) => void;
}
