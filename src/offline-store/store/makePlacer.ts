import { readParent } from '../storage/readParent';
import type { StoreItem } from '../storage/StoreItem';

/**
 * Writes their parents into records that were just parsed, and has siblings share one path. Paths are half of all the data,
 * and a load halts for as long as the garbage collector copies what is new: a path that is let go at once costs nothing.
 */
export function makePlacer(): (record: StoreItem) => void {
  const firstChildren = new Map<string, StoreItem>();
  return (record) => {
    if (!record.ancestry || record.ancestry === '/') return;
    const parent = readParent(record);
    const sibling = firstChildren.get(parent.parentId!);
    if (sibling?.ancestry === record.ancestry) {
      Object.assign(record, { ancestry: sibling.ancestry, parentId: sibling.parentId, parentType: sibling.parentType });
    } else {
      firstChildren.set(parent.parentId!, Object.assign(record, parent));
    }
  };
}
