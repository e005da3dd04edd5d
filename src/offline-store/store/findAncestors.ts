import type { KnownEntity } from '~/kernel/ports/getKnownAncestors';
import type { StoreItem } from '../storage/StoreItem';
import { AppStore } from './AppStore';

/** An item and what stands above it, nearest first, as far as the store has them. */
export function findAncestors(
  id: string,
  type: string,
  find: (id: string, type: string) => StoreItem | undefined = (id, type) => AppStore.getEntitySync({ id, type }),
): KnownEntity[] {
  const found = new Set<StoreItem>();
  let item = find(id, type);
  // A damaged tree may lead in a circle.
  while (item && !found.has(item)) {
    found.add(item);
    item = item.parentId && item.parentType ? find(item.parentId, item.parentType) : undefined;
  }
  return [...found] as KnownEntity[];
}
