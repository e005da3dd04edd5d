import { Broadcast } from '~/kernel/base/Broadcast';
import { ProjectEntriesEvents } from '~/vocabulary/events/ProjectEntriesEvents';
import type { StoreItem } from '../storage/StoreItem';
import { EntitiesInChanges } from './EntitiesInChanges';
import type { IdMap, MoveEntry, PullData } from './PullData';

/** What the changes of projects, folders and plans need of their collection. */
export interface ProjectTree {
  pushNewItem(record: StoreItem): unknown;
  changeParent(id: string, move: MoveEntry): unknown;
  /** With everything below them, in all collections. */
  rmItems(ids: IdMap): void;
}

/** Applies a change record of projects, folders or plans. */
export function applyTreeChanges(
  tree: ProjectTree,
  { indexes, update, moveIndexes, move, remove, erase }: PullData,
  pending: Pick<typeof EntitiesInChanges, 'dropBelow'> = EntitiesInChanges,
  bus = Broadcast,
): void {
  for (const id of indexes) {
    const changes = update[id];
    if (changes && !changes.archivedDate) tree.pushNewItem({ ...changes, id });
    delete update[id];
  }
  for (const id of moveIndexes) {
    if (move[id]) tree.changeParent(id, move[id]);
    delete move[id];
  }
  const gone = { ...remove, ...erase };
  if (!Object.keys(gone).length) return;
  bus.trig(ProjectEntriesEvents.beforeRemove, gone);
  pending.dropBelow(gone);
  tree.rmItems(gone);
}
