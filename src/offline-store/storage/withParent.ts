import { readParent } from './readParent';
import type { StoreItem } from './StoreItem';

/** The record with the parent of its path; a copy only when it names another, or none. */
export function withParent<Item extends StoreItem>(record: Item): Item {
  const parent = readParent(record);
  const isRight = parent.parentId === record.parentId && parent.parentType === record.parentType;
  return isRight ? record : { ...record, ...parent };
}
