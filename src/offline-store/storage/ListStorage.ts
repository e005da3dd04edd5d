import type { Suspend } from '~/kernel/base/Suspend';
import type { QueueEntry } from './QueueBuffer';

/** The list as it is after the change; only a full flush reads its items. */
export interface WholeList {
  readonly length: number;
}

/** Keeps one list on the device: change by change, or as a whole. */
export interface ListStorage<Entry extends QueueEntry = QueueEntry> {
  updateItems(all: WholeList, items: readonly Entry[]): void;
  removeItems(all: WholeList, items: readonly Entry[]): void;
  /** Updates and removes in one write. */
  commitItems(all: WholeList, updated: readonly Entry[], removedIds: readonly string[]): void;
  /** Replaces the stored list and its logged changes. Settles once it is written. */
  flushToStorage(all: readonly Entry[]): Suspend;
  /**
   * Call this when the list has been taken over from the device. If it is spread over many files, `save` is called once
   * the app is idle, and has to flush the list as it is then.
   */
  tidyUp(save: () => unknown): void;
  dropStorage(): void;
  /** Suspends writing while the collection is refilled, until `startSetData`. */
  waitForSetData(): void;
  startSetData(): void;
  isWorking(): boolean;
}
