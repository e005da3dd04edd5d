import { Suspend } from '~/kernel/base/Suspend';
import type { QueueStorage } from './QueueStorage';

/** A browser keeps no lists: every start loads them anew. */
export const noStorage: QueueStorage = {
  updateItems() {},
  removeItems() {},
  commitItems() {},
  flushToStorage: (all) => new Suspend().resolve(all),
  dropStorage() {},
  waitForSetData() {},
  startSetData() {},
  isWorking: () => false,
};
