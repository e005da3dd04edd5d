import type { StoreItem } from '../storage/StoreItem';
import type { PullData } from './PullData';

/** Takes the new and changed items out of a change record, in their order. */
export function takeUpdates({ indexes, update }: PullData): StoreItem[] {
  return indexes.flatMap((id) => {
    const changes = update[id];
    delete update[id];
    return changes ? [{ ...changes, id }] : [];
  });
}
