import { PathUtils } from '~/kernel/values/PathUtils';
import { ParentRelations } from '~/kernel/values/ParentRelations';
import { CurrentUser } from '~/server/session/CurrentUser';
import { Acl } from '~/access/Acl';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from '../storage/StoreItem';
import { MainCollections } from './MainCollections';
import type { IdMap, PullData } from './PullData';
import type { KindProcessor } from './PullDataProcessors';

/** The archived items that are shown beside the live ones. */
export interface ArchiveCache {
  addItemsToCache(kind: string, items: StoreItem[]): void;
  removeItemsFromCache(kind: string, ids: IdMap): void;
  walkInCachedData(request: { type: string; onItem: (item: StoreItem) => void }): void;
}

const real = {
  find: (id: string, kind: string) => MainCollections.getEntity(id, kind),
  mayRead: (id: string, kind: string) => kind === ObjectType.TASK || Acl.hasAccess(`${kind}.read`, id, kind),
  getUserId: () => CurrentUser.getUserId(),
};

/** While the archive is shown, what is removed stays in sight, and what is restored or erased leaves it. */
export function keepArchived(
  archive: ArchiveCache,
  { type, processor }: KindProcessor,
  { find, mayRead, getUserId } = real,
): KindProcessor {
  const dropFromCache = (ids: IdMap, isErased: boolean) => {
    if (!Object.keys(ids).length) return;
    const archivedAt = new Map<string, unknown>();
    archive.walkInCachedData({ type, onItem: ({ id, archivedDate }) => void archivedAt.set(id, archivedDate) });
    // Below a restored item stays what had been archived before it.
    const isFreed = ({ ancestry, archivedDate }: StoreItem) =>
      PathUtils.parsePathToObjects(ancestry).some(
        ({ id, type: kind }) =>
          id! in ids &&
          kind === type.toLowerCase() &&
          (isErased || !archivedAt.has(id!) || archivedAt.get(id!) === archivedDate),
      );
    for (const kind of new Set([type, ...ParentRelations.getDescendantTypes(type)])) {
      const freed: IdMap = {};
      archive.walkInCachedData({
        type: kind,
        onItem(item) {
          if ((kind === type && item.id in ids) || isFreed(item)) freed[item.id] = true;
        },
      });
      if (Object.keys(freed).length) archive.removeItemsFromCache(kind, freed);
    }
  };

  return {
    type,
    processor(record: PullData) {
      const removed = Object.keys(record.remove)
        .flatMap((id) => find(id, type) ?? [])
        .filter(({ id }) => mayRead(id, type))
        .map((item) => ({ ...item, archivedDate: Date.now(), archiveInitiator: getUserId() }));
      if (removed.length) archive.addItemsToCache(type, removed);
      const { restore, erase } = record;
      processor(record);
      dropFromCache(restore, false);
      dropFromCache(erase, true);
    },
  };
}
