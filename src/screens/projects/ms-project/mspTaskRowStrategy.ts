import type { MspTask } from '~/offline-store/ms-project/MspTask';
import type { ItemStrategy } from '~/page-framework/lists/ItemStrategy';
import { type MspTaskRow, toMspTaskRow } from './MspTaskRow';

/** Makes every row anew: its rights, and how far its changes have come, depend on more than its task. */
export const mspTaskRowStrategy: ItemStrategy<MspTask, MspTaskRow> = {
  createItem: toMspTaskRow,
  isItemsEqual: () => false,
  updateItem: (row, task) => void Object.assign(row, toMspTaskRow(task)),
};
