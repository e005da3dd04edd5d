import { Broadcast } from '~/kernel/base/Broadcast';
import { makeTimeLogger } from '~/kernel/base/makeTimeLogger';
import type { Suspend } from '~/kernel/base/Suspend';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { IdMap } from '~/vocabulary/payloads';
import { BaseCollectionStorage } from '../collections/BaseCollectionStorage';
import { CollectionsConsts } from '../CollectionsConsts';
import { noStorage } from '../storage/noStorage';
import { QueuesStorage } from '../storage/QueuesStorage';
import type { StoreItem } from '../storage/StoreItem';
import {
  ChunkStructureLoadingProcessors,
  CollectionClearData,
  CollectionSaveData,
} from '../store/pulls/loadRegistrations';
import { MainCollections } from '../store/MainCollections';
import type { MoveEntry } from '../store/pulls/PullData';
import { reportTime } from '../store/pulls/reportTime';
import { toIdMap } from '../store/pulls/toIdMap';
import { createByType, type TreeItem } from './createByType';
import { TREE_KINDS } from './TREE_KINDS';

type Id = string | null | undefined;
type Visitor = (item: TreeItem) => unknown;

const { CONST_PLAN_STATUS: PLAN_STATUS, CONST_RMTYPE_REMOVE: REMOVED } = CollectionsConsts.PROJECT;

/**
 * Holds projects, folders and plans, and walks over them. A child may be added before its parent: it is indexed by the
 * parent's id either way.
 */
export class ProjectTree {
  /** Has no device storage of its own: `ProjectEntries` commits the changes of a burst together. */
  protected readonly items: BaseCollectionStorage<TreeItem>;
  private readonly marked = new Set<string>();
  private queue = noStorage;
  private cleaners: readonly { cleanRemoved(): void }[] = [];
  private onChanged: (id: string) => void = () => {};

  constructor(
    private readonly bus = Broadcast,
    private readonly collections = MainCollections,
  ) {
    this.items = new BaseCollectionStorage('projects', {
      createStructure: createByType,
      onMoved: (item) => {
        collections.movePathsBelow(item);
        this.walkInChildren(item.id, ({ id }) => this.onChanged(id));
      },
    });
  }

  /** `cleaners` are the collections that depend on the tree. After a removal they are cleaned in this order. */
  install(cleaners: typeof this.cleaners): void {
    this.cleaners = cleaners;
    const onStarted = (stored: readonly unknown[]) => {
      this.items.restore(stored as TreeItem[]);
      this.queue.tidyUp(() => this.saveDataToStorage());
    };
    this.queue = QueuesStorage.createQu('projects', { priority: 1, max: 50, onStarted });
    for (const kind of TREE_KINDS) this.collections.register(kind, this.items);
    ChunkStructureLoadingProcessors('projects', (records, isFirst) =>
      isFirst ? this.setNewList(records) : this.items.addToNewList(records),
    );
    CollectionSaveData(() => this.saveDataToStorage());
    CollectionClearData(() => this.cleanProjects());
  }

  /** The listener is called for every item that is added, changed or removed after the first load. */
  bindOnChanged(listener: (id: string) => void): void {
    this.onChanged = listener;
  }

  /** Also returns an item that is marked as removed. */
  getItemById(id: Id): TreeItem | undefined {
    return this.items.get(id);
  }

  isExist(id: Id): boolean {
    const item = this.items.get(id);
    return Boolean(item && item.isRemoved !== REMOVED);
  }

  getParent(item: Pick<StoreItem, 'parentId'> | null | undefined): TreeItem | undefined {
    return this.items.get(item?.parentId);
  }

  getChildren(id: string): TreeItem[] {
    return this.items.childrenOf(id);
  }

  /** Stops when `visit` returns false. */
  walkInProjects(visit: Visitor): void {
    for (const item of this.items) if (visit(item) === false) return;
  }

  /** Depth first, without the item itself. When `visit` returns false, that item's descendants are skipped. */
  walkInChildren(id: Id, visit: Visitor): void {
    const top = this.items.get(id);
    const descend = (parent: TreeItem) => {
      // Each item has one parent, so a cycle in damaged data can only be reached if it contains `top`.
      for (const child of this.getChildren(parent.id)) if (child !== top && visit(child) !== false) descend(child);
    };
    if (top) descend(top);
  }

  /** Starts with the item itself. Stops when `visit` returns false. */
  walkToRoot(id: Id, visit: Visitor): void {
    this.items.walkToRoot(id, visit);
  }

  /** Adds or updates an item and returns the tree's object. A new parent moves it with its descendants. */
  pushNewItem(record: StoreItem): TreeItem {
    // Read now, because the item itself changes.
    const { status, version }: Partial<TreeItem> = this.items.get(record.id) ?? {};
    const item = this.items.putRecord(this.withPath(record));
    this.onChanged(item.id);
    // After a gap in the connection, the status UPDATE may have come and gone unseen.
    const isNewVersion = version !== undefined && String(item.version) !== String(version);
    const isConverted = item.type === ObjectType.PLAN && item.status === PLAN_STATUS.NORMAL;
    if (isConverted && (status === PLAN_STATUS.UPDATE || isNewVersion)) {
      this.bus.trig(ProjectEntriesEvents.onPlanVersionUpdated, item.id);
    }
    return item;
  }

  changeParent(id: string, { parentId, parentType, parentPath }: MoveEntry): void {
    if (this.items.has(id)) this.pushNewItem({ id, parentId, parentType, ancestry: parentPath });
  }

  markAsRemoved(id: string, mark: number): void {
    if (!this.isExist(id)) return;
    this.items.change(this.items.get(id)!, { isRemoved: mark });
    if (mark === REMOVED) this.marked.add(id);
  }

  rmItems(ids: string | Readonly<IdMap>): void {
    for (const id of typeof ids === 'string' ? [ids] : Object.keys(ids)) this.markAsRemoved(id, REMOVED);
    this.cleanRemoved();
  }

  /** Drops what is marked as removed, with everything below it in all collections. */
  cleanRemoved(): void {
    if (!this.marked.size) return;
    const timer = makeTimeLogger('project-collection');
    const removeRest = this.collections.prepareRemovalBelow([...this.marked]);
    // A set's iterator also visits items added during the loop.
    for (const id of this.marked) for (const child of this.getChildren(id)) this.markAsRemoved(child.id, REMOVED);
    const ids = toIdMap([...this.marked]);
    this.marked.clear();
    timer.portionTimer('cleanChildren');
    this.dropItems(ids);
    timer.portionTimer('dropMapElement');
    removeRest();
    timer.portionTimer('clean:tasks');
    reportTime(timer, 'coll-projects', 'cleanRemoved in');
  }

  /** Drops only these items; their descendants in the tree stay. */
  dropItems(ids: Readonly<IdMap>): void {
    const dropped = this.items.remove(Object.keys(ids));
    if (!dropped.length) return;
    for (const { id } of dropped) this.onChanged(id);
    for (const cleaner of this.cleaners) cleaner.cleanRemoved();
  }

  /** Removes the folders and plans whose parent is gone. */
  cleanFolders(): void {
    const lostParents = this.items.children.keys().filter((id) => !this.isExist(id));
    const orphans = lostParents.flatMap((id) => this.getChildren(id)).filter(({ type }) => type !== ObjectType.PROJECT);
    if (orphans.length) this.rmItems(toIdMap(orphans.map(({ id }) => id)));
  }

  setNewList(records: readonly StoreItem[]): void {
    this.queue.waitForSetData();
    this.cleanProjects();
    this.items.addToNewList(records);
  }

  saveDataToStorage(): Suspend {
    this.queue.startSetData();
    return this.queue.flushToStorage([...this.items]);
  }

  quCommitItems(changed: readonly TreeItem[], removedIds: readonly string[]): void {
    this.queue.commitItems(this.items, changed, removedIds);
  }

  cleanProjects(): void {
    this.queue.dropStorage();
    this.items.clear();
    this.marked.clear();
  }

  /** Access checks read the path, so a record that has only a `parentId` gets its path from the parent. */
  private withPath(record: StoreItem): StoreItem {
    const parent = record.ancestry ? undefined : this.getParent(record);
    return parent ? { ...record, parentType: parent.type, ancestry: PathUtils.getEntityPath(parent) } : record;
  }
}
