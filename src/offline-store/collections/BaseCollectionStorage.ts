import { makeLogger } from '~/kernel/base/makeLogger';
import { PersistedItems } from '../storage/PersistedItems';
import type { QueueEntry } from '../storage/QueueBuffer';
import { QueuesStorage } from '../storage/QueuesStorage';
import type { StoreItem } from '../storage/StoreItem';
import { withParent } from '../storage/withParent';
import type { PullData } from '../store/pulls/PullData';

export interface CollectionStorageOptions<Item extends StoreItem> {
  /** Its position in the order in which stored lists are restored. Without one the list is not stored. */
  priority?: number;
  max?: number;
  /**
   * Makes an item from a record. On a change it gets the item merged with the changes, so derived fields are updated.
   */
  createStructure?: (record: StoreItem) => Item;
  /** The plain form in which an item is stored. */
  itemSerializer?: (item: Item) => QueueEntry;
  /** Also passes the items restored from the device through `createStructure`. */
  alwaysCreateStruct?: boolean;
  parentOf?: (item: Item) => string | null | undefined;
  /** Called when an item's path has changed. */
  onMoved?: (item: Item) => void;
}

/** By id: 1 is new, 2 is changed. */
export type UpdateMarks = Record<string, 1 | 2>;

const DEFAULT_MAX = 40;

const logger = makeLogger('base-collection-storage');

/** The items of one collection, with the operations that apply a change record to them. */
export class BaseCollectionStorage<Item extends StoreItem = StoreItem> extends PersistedItems<Item> {
  static readonly STATE_NEW = 1;
  static readonly STATE_UPDATE = 2;
  readonly createStructure: (record: StoreItem) => Item;
  private readonly onMoved: ((item: Item) => void) | undefined;

  constructor(
    readonly name: string,
    {
      createStructure,
      itemSerializer,
      priority,
      max,
      alwaysCreateStruct,
      parentOf,
      onMoved,
    }: CollectionStorageOptions<Item> = {},
  ) {
    super({ parentOf, toStored: itemSerializer });
    this.createStructure = createStructure ?? (withParent as (record: StoreItem) => Item);
    this.onMoved = onMoved;
    if (priority === undefined) return;
    const restoreItem = (stored: unknown) =>
      alwaysCreateStruct ? this.createStructure(stored as StoreItem) : (stored as Item);
    const onStarted = (stored: readonly unknown[]) => this.restore(stored.map(restoreItem));
    this.useStorage(QueuesStorage.createQu(name, { priority, max: max ?? DEFAULT_MAX, onStarted }));
  }

  /** Replaces all items. Nothing is saved to the device until `saveDataToStorage`. */
  setNewList(records: readonly StoreItem[]): void {
    this.startOver();
    this.addToNewList(records);
  }

  /** Adds a further chunk of the list begun by `setNewList`. */
  addToNewList(records: readonly StoreItem[]): void {
    for (const record of records) this.putRecord(record);
  }

  /** Adds an item, or merges the record into the one with its id, and returns it. Does not save to the device. */
  putRecord(record: StoreItem): Item {
    const kept = this.get(record.id);
    if (!kept) return this.put(this.createStructure(record));
    const formerPath = kept.ancestry;
    this.merge(kept, record);
    if (kept.ancestry !== formerPath) this.onMoved?.(kept);
    return kept;
  }

  /** Returns the collection's own objects for these records. */
  pushNewItems(records: readonly StoreItem[]): Item[] {
    const kept = records.map((record) => this.putRecord(record));
    this.save(kept);
    return kept;
  }

  /** Updates the path and the fields derived from it. Leaves the item's descendants alone. */
  setAncestry(id: string, ancestry: string): void {
    const kept = this.get(id);
    if (kept) this.save([this.merge(kept, { id, ancestry })]);
  }

  /** Returns true if anything was removed. */
  removeWhere(isRemoved: (item: Item) => boolean): boolean {
    const ids = Array.from(this, (item) => (isRemoved(item) ? item.id : '')).filter(Boolean);
    return this.remove(ids).length > 0;
  }

  /** Applies the record's updates and deletes them from it. `accepts` filters new items only. */
  processUpdates(record: PullData, accepts?: (item: Item) => boolean): UpdateMarks {
    const marks: UpdateMarks = {};
    const kept: Item[] = [];
    for (const id of record.indexes) {
      const changes = record.update[id];
      if (!changes) continue;
      delete record.update[id];
      const item = { ...changes, id };
      const isKnown = this.has(id);
      if (!isKnown && accepts && !accepts(this.createStructure(item))) continue;
      marks[id] = isKnown ? BaseCollectionStorage.STATE_UPDATE : BaseCollectionStorage.STATE_NEW;
      kept.push(this.putRecord(item));
    }
    this.save(kept);
    if (Object.keys(record.update).length) logger.warn('to update map is not empty');
    return marks;
  }

  /** Ignores moves of items that are not in the collection. */
  processMoves({ moveIndexes, move }: PullData): UpdateMarks {
    const moved = moveIndexes.filter((id) => move[id]?.parentPath && this.has(id));
    this.pushNewItems(moved.map((id) => ({ id, ancestry: move[id]!.parentPath })));
    return Object.fromEntries(moved.map((id) => [id, BaseCollectionStorage.STATE_UPDATE]));
  }

  processRemoves({ remove }: PullData): Record<string, true> {
    return Object.fromEntries(this.remove(Object.keys(remove)).map(({ id }) => [id, true]));
  }

  private merge(kept: Item, changes: StoreItem): Item {
    const defined = Object.entries(withParent(changes)).filter(([, value]) => value !== undefined);
    return this.change(kept, this.createStructure({ ...kept, ...Object.fromEntries(defined) }));
  }
}
