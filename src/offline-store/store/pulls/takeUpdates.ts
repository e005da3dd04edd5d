import type { StoreItem } from '../../storage/StoreItem';
import type { PullData } from './PullData';

/** Returns the new and changed items of a change record in their order, and deletes their entries from it. */
export function takeUpdates({ indexes, update }: PullData): StoreItem[] {
  return indexes.flatMap((id) => {
    const changes = update[id];
    delete update[id];
    return changes ? [{ ...changes, id }] : [];
  });
}
