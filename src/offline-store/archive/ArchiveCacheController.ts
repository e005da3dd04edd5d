import { makeLogger } from '~/kernel/base/makeLogger';
import { ProjectTasks } from '../collections/ProjectTasks';
import { CollectionsConsts } from '../CollectionsConsts';
import { createByType } from '../project-tree/createByType';
import { CheckItem } from '../records/CheckItem';
import { OfflineCategoryRecord } from '../records/OfflineCategoryRecord';
import { OfflineContractRecord } from '../records/OfflineContractRecord';
import { OfflineJobTypeRecord } from '../records/OfflineJobTypeRecord';
import { OfflineUserRecord } from '../records/OfflineUserRecord';
import { OrganizationModel } from '../records/OrganizationModel';
import type { StoreItem } from '../storage/StoreItem';
import { withParent } from '../storage/withParent';
import type { ArchiveRequest } from '../store/pulls/DataProcessor';
import { ArchiveItemsCache } from './ArchiveItemsCache';

const { ENTITY_TYPE: KIND } = CollectionsConsts;

/** Makes an item from a server record, by kind. */
const MODELS: Readonly<Record<string, (record: StoreItem) => StoreItem>> = {
  [KIND.PERMISSION]: withParent,
  [KIND.ORGANIZATION]: OrganizationModel.createNewItem,
  [KIND.USER]: (record) => OfflineUserRecord.createNewItem(record),
  [KIND.PROJECT]: createByType,
  [KIND.FOLDER]: createByType,
  [KIND.PLAN]: createByType,
  [KIND.SHEET]: withParent,
  [KIND.TASK]: (record) => ProjectTasks.items.createStructure(record),
  [KIND.ATTACHMENT]: withParent,
  [KIND.COMMENT]: withParent,
  [KIND.CHECK_ITEM]: (record) => CheckItem.createNewItem(withParent(record)),
  [KIND.CATEGORY]: OfflineCategoryRecord.createNewItem,
  [KIND.JOB_TYPE]: OfflineJobTypeRecord.createNewItem,
  [KIND.CONTRACT]: OfflineContractRecord.createNewItem,
  [KIND.MSP_TASK]: withParent,
};

const logger = makeLogger('archive-cache-controller');

/** One cache for each kind that can be archived. */
export class ArchiveCacheController {
  readonly caches = new Map(Object.entries(MODELS).map(([kind, model]) => [kind, new ArchiveItemsCache(model)]));

  getCache(kind: string | undefined): ArchiveItemsCache | undefined {
    const cache = this.caches.get(kind ?? '');
    if (!cache) logger.log(`can't find cache for type ${kind}`);
    return cache;
  }

  getItems(query: ArchiveRequest): StoreItem[] {
    const { type, types } = query;
    const kinds = types ? Object.keys(types).filter((kind) => types[kind]) : [type];
    return kinds.flatMap((kind) => this.getCache(kind)?.getItems({ ...query, type: kind }) ?? []);
  }

  /** Each item goes into the cache of its own `type`. */
  addItems(items: readonly StoreItem[]): void {
    for (const item of items) this.addItemsOfType(item.type, [item]);
  }

  addItemsOfType(kind: string | undefined, items: readonly StoreItem[]): void {
    this.getCache(kind)?.addItems(items);
  }

  updateItems(kind: string | undefined, records: readonly StoreItem[]): void {
    this.getCache(kind)?.updateItems(records);
  }

  clearAll(): void {
    for (const cache of this.caches.values()) cache.clear();
  }
}
