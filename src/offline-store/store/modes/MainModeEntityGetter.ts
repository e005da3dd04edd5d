import type { DataProcessor } from '../pulls/DataProcessor';
import { MainCollections } from '../MainCollections';

export type EntityGetter = Pick<
  DataProcessor,
  'getEntity' | 'getEntitySync' | 'getChildrenSync' | 'walkInEntitiesSync'
>;

/** Finds live items. All callbacks are called synchronously. */
export const MainModeEntityGetter: EntityGetter = {
  getEntity: ({ id, type, onLoaded }) => onLoaded?.(MainCollections.getEntity(id, type)),

  getEntitySync: ({ id, type }) => MainCollections.getEntity(id, type),

  getChildrenSync: ({ parentId, type }) => MainCollections.getChildren(parentId, type),

  walkInEntitiesSync({ type, filterCb, onEntity, onDone }) {
    MainCollections.walkInEntities(type, (item) => (!filterCb || filterCb(item) ? onEntity?.(item) : undefined));
    onDone?.();
  },
};
