/*
 * Walks the data and the rows in step by index and mends each position, so that the array the
 * caller holds is changed and not replaced. JoinStrategy supplies how a row is made, compared and
 * refreshed, and appendRows adds whatever runs past the end.
 */
import { makeLogger } from '~/kernel/base/makeLogger';
import { appendRows } from './appendRows';
import type { ListItem } from './ItemStrategy';

export interface JoinStrategy<Data, View> {
  createItem(data: Data): View;
  isItemsEqual(data: Data, view: View): boolean;
  updateItem(view: View, data: Data): void;
  /** `this` for the methods above. Defaults to the strategy. */
  context?: object;
}

const logger = makeLogger('join-items');

/** Updates the rows in place to match the data, by id, keeping unchanged rows. Returns true if anything changed. */
export function joinItems<Data extends ListItem, View extends ListItem>(
  dataList: readonly Data[] | undefined,
  viewList: View[] | undefined,
  strategy: JoinStrategy<Data, View> | undefined,
): boolean {
  if (!dataList || !viewList || !strategy) {
    logger.warn('some of params not defined');
    return false;
  }
  const context = strategy.context ?? strategy;
  const create = (item: Data) => strategy.createItem.call(context, item);
  const ids = new Set(dataList.map(({ id }) => String(id)));
  let isChanged = false;

  for (const [index, item] of dataList.entries()) {
    const row = viewList[index];
    if (!row) {
      appendRows(viewList, dataList.slice(index).map(create));
      return true;
    }
    if (String(row.id) === String(item.id)) {
      if (strategy.isItemsEqual.call(context, item, row)) continue;
      strategy.updateItem.call(context, row, item);
    } else {
      // A row whose id is still in the data is moved one place on by an insertion; one whose id is
      // gone is overwritten. With rows 1, 2, the data 3, 1, 2 inserts 3, while the data 3, 2
      // replaces row 1.
      const isRemoved = !ids.has(String(row.id));
      viewList.splice(index, isRemoved ? 1 : 0, create(item));
    }
    isChanged = true;
  }
  if (viewList.length <= dataList.length) return isChanged;
  viewList.splice(dataList.length);
  return true;
}
