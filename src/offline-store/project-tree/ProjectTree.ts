import { Broadcast } from '~/kernel/base/Broadcast';
import { makeTimeLogger } from '~/kernel/base/makeTimeLogger';
import type { Suspend } from '~/kernel/base/Suspend';
import { PathUtils } from '~/kernel/values/PathUtils';
import { ProjectEntriesEvents } from '~/vocabulary/events/ProjectEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { IdMap } from '~/vocabulary/payloads';
import { BaseCollectionStorage } from '../collections/BaseCollectionStorage';
import { CollectionsConsts } from '../CollectionsConsts';
import { noStorage } from '../storage/noStorage';
import { QueuesStorage } from '../storage/QueuesStorage';
import type { StoreItem } from '../storage/StoreItem';
import { ChunkStructureLoadingProcessors, CollectionClearData, CollectionSaveData } from '../store/loadRegistrations';
import { MainCollections } from '../store/MainCollections';
import type { MoveEntry } from '../store/PullData';
import { reportTime } from '../store/reportTime';
import { toIdMap } from '../store/toIdMap';
import { createByType, type TreeItem } from './createByType';
import { TREE_KINDS } from './TREE_KINDS';

type Id = string | null | undefined;
type Visitor = (item: TreeItem) => unknown;

const { CONST_PLAN_STATUS: PLAN_STATUS, CONST_RMTYPE_REMOVE: REMOVED } = CollectionsConsts.PROJECT;

/**
 * Holds projects, folders and plans, and walks over them. A child may come before its parent: it waits in the index under
 * the parent's id.
 */
export class ProjectTree {
  /** Stores nothing by itself: the changes of a burst are committed together. */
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

  /** The cleaners are the collections that hang on the tree, in the order in which they follow a removal. */
  install(cleaners: typeof this.cleaners): void {
    this.cleaners = cleaners;
    const onStarted = (stored: readonly unknown[]) => this.items.restore(stored as TreeItem[]);
    this.queue = QueuesStorage.createQu('projects', { priority: 1, max: 50, onStarted });
    for (const kind of TREE_KINDS) this.collections.register(kind, this.items);
    ChunkStructureLoadingProcessors('projects', (records, isFirst) =>
      isFirst ? this.setNewList(records) : this.items.addToNewList(records),
    );
    CollectionSaveData(() => this.saveDataToStorage());
    CollectionClearData(() => this.cleanProjects());
  }

  /** Tells of every item that comes, changes or goes after the first load. */
  bindOnChanged(listener: (id: string) => void): void {
    this.onChanged = listener;
  }

  /** Also one that is marked as removed. */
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

  /** The visitor ends the walk with false. */
  walkInProjects(visit: Visitor): void {
    for (const item of this.items) if (visit(item) === false) return;
  }

  /** Depth first, without the item itself. With false the visitor leaves out what lies below an item. */
  walkInChildren(id: Id, visit: Visitor): void {
    const top = this.items.get(id);
    const descend = (parent: TreeItem) => {
      // Each has one parent, so the only circle that a damaged tree can lead into passes the top.
      for (const child of this.getChildren(parent.id)) if (child !== top && visit(child) !== false) descend(child);
    };
    if (top) descend(top);
  }

  /** From the item itself upwards. The visitor ends the walk with false. */
  walkToRoot(id: Id, visit: Visitor): void {
    this.items.walkToRoot(id, visit);
  }

  /** Answers the item that is kept. With another parent it moves, and all that lies below it. */
  pushNewItem(record: StoreItem): TreeItem {
    const former = this.items.get(record.id);
    const wasConverting = former?.type === ObjectType.PLAN && former.status === PLAN_STATUS.UPDATE;
    const item = this.items.putRecord(this.withPath(record));
    this.onChanged(item.id);
    if (wasConverting && item.status === PLAN_STATUS.NORMAL) {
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
    // A set visits what is added during the walk.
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

  /** Drops these items alone: what lies below them in the tree stays. */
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

  /** Rights are read from the path, so a record that names no more than its parent gets the parent's. */
  private withPath(record: StoreItem): StoreItem {
    const parent = record.ancestry ? undefined : this.getParent(record);
    return parent ? { ...record, parentType: parent.type, ancestry: PathUtils.getEntityPath(parent) } : record;
  }
}
