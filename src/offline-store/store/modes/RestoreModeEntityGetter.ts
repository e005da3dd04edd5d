import { Archive } from '../../archive/Archive';
import type { StoreItem } from '../../storage/StoreItem';
import { MainCollections } from '../MainCollections';
import type { EntityGetter } from './MainModeEntityGetter';

/** The archive cache also holds live users: those who archived something. */
const isLive = ({ id }: StoreItem, kind: string) => MainCollections.has(kind) && MainCollections.getEntity(id, kind);

/** Finds live items first, then archived ones. Only `getEntity` may ask the server. */
export const RestoreModeEntityGetter: EntityGetter = {
  getEntity({ id, type, onLoaded }) {
    const live = MainCollections.getEntity(id, type);
    if (live || !id) onLoaded?.(live);
    else Archive.getData({ id, type }, (_isFailed, [item]) => onLoaded?.(item));
  },

  getEntitySync: ({ id, type }) =>
    id ? (MainCollections.getEntity(id, type) ?? Archive.getCachedData({ id, type })[0]) : undefined,

  getChildrenSync: ({ parentId, type }) => [
    ...MainCollections.getChildren(parentId, type),
    ...Archive.getCachedChildren(parentId, type).filter((item) => !isLive(item, type)),
  ],

  walkInEntitiesSync({ type, filterCb, onEntity, onDone }) {
    const visit = (item: StoreItem) => (!filterCb || filterCb(item) ? onEntity?.(item) : undefined);
    if (MainCollections.walkInEntities(type, visit)) {
      Archive.walkInCachedData({ type, onItem: (item) => isLive(item, type) || visit(item) });
    }
    onDone?.();
  },
};
