import { ObjectUtils } from '~/kernel/values/objects/ObjectUtils';

type Fields = Record<string, unknown>;

/** The strategy for rows that are full copies of their data. */
export const FilterItemMapper = {
  createItem: (item: Fields): Fields => ObjectUtils.clone(item),
  /** Fields that only the second item has do not count. */
  isItemsEqual: (a: Fields, b: Fields): boolean => Object.keys(a).every((field) => a[field] === b[field]),
  updateItem: (target: Fields, source: Fields): void => void Object.assign(target, source),
  updateDataItem: (target: Fields, source: Fields): void => void Object.assign(target, source),
};
