import { ParentRelations } from '~/kernel/values/objects/ParentRelations';
import { CurrentUser } from '~/server/session/CurrentUser';
import { Acl } from '~/access/Acl';
import { rightOf } from '~/access/rightOf';
import { isObjectType } from '~/vocabulary/ObjectType';
import { Archive } from '../archive/Archive';
import { TREE_KINDS } from '../project-tree/TREE_KINDS';
import type { StoreItem } from '../storage/StoreItem';
import { AncestryHelper } from './AncestryHelper';
import { MainCollections } from './MainCollections';
import type { KindProcessor } from './pulls/PullDataProcessors';
import { SyncEntityTree } from './SyncEntityTree';

const mayRead = ({ id, type }: StoreItem) =>
  !isObjectType(type) || !TREE_KINDS.includes(type) || Acl.hasAccess(rightOf(type, 'read'), id, type);

/** Caches the descendants in the project tree too: the archive's earlier answers lack them, as they were live then. */
function addToCache(kind: string, ids: readonly string[]): void {
  const removed = ids.flatMap((id) => MainCollections.getEntity(id, kind) ?? []);
  const below = new Set<StoreItem>();
  for (const { id } of TREE_KINDS.includes(kind) ? removed : []) {
    SyncEntityTree.walkInDescendants(id, kind, kind, (item) => item.archivedDate || below.add(item));
  }
  const mark = { archivedDate: Date.now(), archiveInitiator: CurrentUser.getUserId() };
  Archive.addItemsToCache(
    kind,
    [...removed, ...below].filter(mayRead).map((item) => ({ ...item, ...mark })),
  );
}

/** Descendants that were archived separately stay in the cache when the item is restored. */
function dropFromCache(kind: string, id: string, isErased: boolean): void {
  // An item that is archived and restored in one batch never enters the cache: it is found among the live items.
  const top = SyncEntityTree.getEntity(id, kind);
  const leavesArchive = ({ ancestry, archivedDate }: StoreItem) =>
    AncestryHelper.have(ancestry, id, kind) && (isErased || !top || top.archivedDate === archivedDate);
  for (const type of ParentRelations.getDescendantTypes(kind)) {
    Archive.walkInCachedData({
      type,
      onItem: (item) => leavesArchive(item) && Archive.removeItemsFromCache(type, [item.id]),
    });
  }
  Archive.removeItemsFromCache(kind, [id]);
}

/** While the archive is shown, removed items enter the archive cache, and restored or erased ones leave it. */
export function keepArchived(kind: string, processor: KindProcessor['processor']): KindProcessor['processor'] {
  return (record) => {
    const { indexes, remove, restore, erase } = record;
    addToCache(kind, Object.keys(remove));
    for (const id of Object.keys(restore)) dropFromCache(kind, id, false);
    for (const id of Object.keys(erase)) dropFromCache(kind, id, true);
    processor(record);
    Archive.removeItemsFromCache(
      kind,
      indexes.filter((id) => MainCollections.getEntity(id, kind)),
    );
  };
}
