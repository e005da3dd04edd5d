import { readParent } from '../storage/readParent';
import type { StoreItem } from '../storage/StoreItem';

/**
 * Returns a function that sets `parentId` and `parentType` on a freshly parsed record, and makes siblings share one
 * path string. Paths are half of the loaded data, and the garbage collector pauses the page while it copies new objects
 * that are still referenced. A duplicate path that is released at once is never copied.
 */
export function makeParentSetter(): (record: StoreItem) => void {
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
