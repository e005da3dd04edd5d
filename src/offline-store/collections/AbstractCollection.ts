import { Broadcast } from '~/kernel/base/Broadcast';
import type { Suspend } from '~/kernel/base/Suspend';
import type { RaisableEvent } from '~/vocabulary/eventTable';
import type { ChangedIds, IdMap } from '~/vocabulary/payloads';
import type { StoreItem } from '../storage/StoreItem';
import { AppStore } from '../store/AppStore';
import type { LoadKey } from '../store/pulls/LoadKey';
import {
  ChunkStructureLoadingProcessors,
  CollectionClearData,
  CollectionSaveData,
} from '../store/pulls/loadRegistrations';
import { MainCollections } from '../store/MainCollections';
import type { PullData } from '../store/pulls/PullData';
import { toIdMap } from '../store/pulls/toIdMap';
import { BaseCollectionStorage, type CollectionStorageOptions } from './BaseCollectionStorage';

export interface CollectionOptions<Item extends StoreItem> extends CollectionStorageOptions<Item> {
  /** The name of its list in the device's storage. */
  name: string;
  /** The kind of its items in commands, and in look-ups of the store. */
  kind?: string;
  /** The list of the first load that fills it. */
  load?: LoadKey;
  /** The field with the parent's id, and the types that the parent may have. */
  parentField?: keyof Item & string;
  parentType?: string | readonly string[];
  onUpdated?: RaisableEvent<[ids: ChangedIds | undefined]>;
  onDeleted?: RaisableEvent<[ids: Readonly<IdMap>]>;
}

/** One of the older collections: its items, and the events that tell of their changes. */
export class AbstractCollection<Item extends StoreItem = StoreItem> {
  readonly items: BaseCollectionStorage<Item>;

  constructor(
    readonly options: CollectionOptions<Item>,
    private readonly bus = Broadcast,
    private readonly store: Pick<typeof AppStore, 'getEntitySync'> = AppStore,
  ) {
    this.items = new BaseCollectionStorage(options.name, {
      onMoved: (item) => MainCollections.movePathsBelow(item),
      ...options,
    });
  }

  /** Registers the collection with `MainCollections` and with the first load. */
  install(): void {
    const { kind, load } = this.options;
    if (kind) MainCollections.register(kind, this.items);
    if (!load) return;
    ChunkStructureLoadingProcessors(load, (records, isFirst) =>
      isFirst ? this.setNewList(records) : this.items.addToNewList(records),
    );
    CollectionSaveData(() => this.saveDataToStorage());
    CollectionClearData(() => this.clearCollection());
  }

  get count(): number {
    return this.items.length;
  }

  isExist(id: string): boolean {
    return this.items.has(id);
  }

  getItemById(id: string | null | undefined): Item | undefined {
    return this.items.get(id);
  }

  getByParentId(parentId: string): Item[] {
    return this.items.childrenOf(parentId);
  }

  /** Stops when `visit` returns false. */
  walkInArray(visit: (item: Item) => unknown, filter?: (item: Item) => unknown): void {
    for (const item of this.items) if ((!filter || filter(item)) && visit(item) === false) return;
  }

  /** The same as `walkInArray`: there is only one list of items. */
  walkInMap(visit: (item: Item) => unknown, filter?: (item: Item) => unknown): void {
    this.walkInArray(visit, filter);
  }

  setNewList(records: readonly StoreItem[]): void {
    this.items.setNewList(records);
  }

  saveDataToStorage(): Suspend {
    return this.items.flush();
  }

  clearCollection(): void {
    this.items.clear();
  }

  pushNewItem(record: StoreItem): Item {
    return this.items.pushNewItems([record])[0]!;
  }

  pushNewItems(records: readonly StoreItem[]): Item[] {
    return this.items.pushNewItems(records);
  }

  /** Does nothing if the item is not in the collection. */
  updateItem(changes: StoreItem, save = true): void {
    if (!this.isExist(changes.id)) return;
    const kept = this.items.putRecord(changes);
    if (save) this.items.save([kept]);
  }

  /** The event always carries a map of ids, like the entity contexts' event of the same name. */
  removeItems(ids: readonly string[] | Readonly<IdMap>): void {
    const list: readonly string[] = Array.isArray(ids) ? ids : Object.keys(ids);
    if (!list.length) return;
    this.items.remove(list);
    this.trigDeleted(toIdMap(list));
  }

  /** Removes the items whose parent is gone. Does nothing without a `parentField`. */
  cleanRemoved(): void {
    const { parentField, parentType = [] } = this.options;
    if (!parentField) return;
    const types = [parentType].flat();
    this.items.removeWhere((item) => {
      const id = item[parentField] as string;
      return !types.some((type) => this.store.getEntitySync({ id, type }));
    });
  }

  processData(record: PullData): void {
    const updated = { ...this.items.processUpdates(record), ...this.items.processMoves(record) };
    const removed = this.items.processRemoves(record);
    if (Object.keys(updated).length) this.trigUpdated(updated);
    if (Object.keys(removed).length) this.trigDeleted(removed);
  }

  trigUpdated(marks?: ChangedIds): void {
    if (this.options.onUpdated) this.bus.trig(this.options.onUpdated, marks);
  }

  trigDeleted(ids: Readonly<IdMap>): void {
    if (this.options.onDeleted) this.bus.trig(this.options.onDeleted, ids);
  }
}
