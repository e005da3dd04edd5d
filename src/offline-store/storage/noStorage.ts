import { Suspend } from '~/kernel/base/Suspend';
import type { ListStorage } from './ListStorage';

/** A browser keeps no lists: every start loads them anew. */
export const noStorage: ListStorage = {
  updateItems() {},
  removeItems() {},
  commitItems() {},
  flushToStorage: (all) => new Suspend().resolve(all),
  tidyUp() {},
  dropStorage() {},
  waitForSetData() {},
  startSetData() {},
  isWorking: () => false,
};
