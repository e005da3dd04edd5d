import { makeLogger } from '~/kernel/base/makeLogger';
import { PersistedItems } from '../storage/PersistedItems';
import { QueuesStorage } from '../storage/QueuesStorage';
import type { StoreItem } from '../storage/StoreItem';
import { withParent } from '../storage/withParent';
import type { PullData } from '../store/PullData';

export interface CollectionStorageOptions<Item extends StoreItem> {
  /** Its turn among the stored lists; without one it is not stored. */
  priority?: number;
  max?: number;
  /** Makes an item of a record. Changes reach it laid over the item as it was, so what it derives stays true. */
  createStructure?: (record: StoreItem) => Item;
  /** The plain form in which an item is stored. */
  itemSerializer?: (item: Item) => unknown;
  /** Has stored items go through `createStructure`, too. */
  alwaysCreateStruct?: boolean;
  parentOf?: (item: Item) => string | null | undefined;
  /** An item has another path than before. */
  onMoved?: (item: Item) => void;
}

/** By id: 1 is new, 2 is changed. */
export type UpdateMarks = Record<string, 1 | 2>;

const USUAL_MAX = 40;

const logger = makeLogger('base-collection-storage');

/** The items of one collection; applies the changes that the server tells of. */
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
    this.useStorage(QueuesStorage.createQu(name, { priority, max: max ?? USUAL_MAX, onStarted }));
  }

  /** Puts these records in place of what it holds. Nothing is stored until `saveDataToStorage`. */
  setNewList(records: readonly StoreItem[]): void {
    this.startOver();
    this.addToNewList(records);
  }

  /** A long list comes in several pieces. */
  addToNewList(records: readonly StoreItem[]): void {
    for (const record of records) this.putRecord(record);
  }

  /** Adds the item of a record, or changes the one with its id. Answers the one that is kept. Not stored yet. */
  putRecord(record: StoreItem): Item {
    const kept = this.get(record.id);
    if (!kept) return this.put(this.createStructure(record));
    const formerPath = kept.ancestry;
    this.merge(kept, record);
    if (kept.ancestry !== formerPath) this.onMoved?.(kept);
    return kept;
  }

  /** Answers the items that are kept. */
  pushNewItems(records: readonly StoreItem[]): Item[] {
    const kept = records.map((record) => this.putRecord(record));
    this.save(kept);
    return kept;
  }

  /** The path of its parents has changed, and with it whatever is read off the path. What lies below is left alone. */
  setAncestry(id: string, ancestry: string): void {
    const kept = this.get(id);
    if (kept) this.save([this.merge(kept, { id, ancestry })]);
  }

  /** Answers whether anything was removed. */
  removeWhere(isRemoved: (item: Item) => boolean): boolean {
    const ids = Array.from(this, (item) => (isRemoved(item) ? item.id : '')).filter(Boolean);
    return this.remove(ids).length > 0;
  }

  /** Takes the changes out of the record. The filter decides about new items only. */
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

  /** Moves of items that it does not hold are left alone. */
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
