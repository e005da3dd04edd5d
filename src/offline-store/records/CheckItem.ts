import { makeLogger } from '~/kernel/base/makeLogger';
import type { StoreItem } from '../storage/StoreItem';

const DEFAULTS: Readonly<Record<string, unknown>> = {
  id: '',
  ancestry: undefined,
  type: 'checkItem',
  clonedFromId: null,
  parentId: '',
  parentType: '',
  title: '',
  checked: false,
  createdDate: '',
  index: '',
};

const logger = makeLogger('checkitem-model');

/** An entry of a task's check list. */
export const CheckItem = {
  /** Without defaults it copies only the fields of `data`, and stops at the first unknown one. */
  createNewItem(data: Partial<StoreItem>, withDefaults = true): StoreItem {
    const item: Partial<StoreItem> = {};
    for (const key of Object.keys(withDefaults ? DEFAULTS : data)) {
      if (!Object.hasOwn(DEFAULTS, key)) {
        logger.error('wrong key for create checkItem structure', key);
        break;
      }
      if (withDefaults || data[key] !== undefined) item[key] = data[key] || DEFAULTS[key];
    }
    return item as StoreItem;
  },
};
