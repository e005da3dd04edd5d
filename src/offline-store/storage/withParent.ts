import { readParent } from './readParent';
import type { StoreItem } from './StoreItem';

/** Returns the record with `parentId` and `parentType` taken from its path. Copies it only if they differ. */
export function withParent<Item extends StoreItem>(record: Item): Item {
  const parent = readParent(record);
  const isRight = parent.parentId === record.parentId && parent.parentType === record.parentType;
  return isRight ? record : { ...record, ...parent };
}
