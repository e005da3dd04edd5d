import type { Suspend } from '~/kernel/base/Suspend';
import { makeLogger } from '~/kernel/base/makeLogger';
import { ItemIndex } from './ItemIndex';
import type { ListStorage } from './ListStorage';
import { noStorage } from './noStorage';
import type { QueueEntry } from './QueueBuffer';

export interface ItemsOptions<Item extends { id: string }> {
  /** Returns the id of an item's parent. */
  parentOf?: (item: Item) => string | null | undefined;
  /** The plain form in which an item is stored. */
  toStored?: (item: Item) => QueueEntry;
  storage?: ListStorage;
}

const logger = makeLogger('persisted-items');

const parentIdOf = (item: object) => (item as { parentId?: string | null }).parentId;

/** Copies the defined fields onto the item in place, because others hold references to it. */
function merge<Item extends object>(item: Item, changes: Partial<Item>): void {
  for (const field of Object.keys(changes) as (keyof Item)[]) {
    if (changes[field] !== undefined) item[field] = changes[field] as Item[keyof Item];
  }
}

/**
 * The items of one collection by id, in insertion order, saved to the device. Change items only through this class, or
 * its indexes go stale.
 */
export class PersistedItems<Item extends { id: string }> {
  readonly children: ItemIndex<Item>;
  private readonly items = new Map<string, Item>();
  private readonly indexes: ItemIndex<Item>[] = [];
  /** The position of each item, for `inOrder`. Built on demand: the largest lists never need it. */
  private positions: Map<Item, number> | undefined;
  private nextPosition = 0;
  private readonly toStored: (item: Item) => QueueEntry;
  private storage: ListStorage;

  constructor({ parentOf = parentIdOf, toStored = (item) => item, storage = noStorage }: ItemsOptions<Item> = {}) {
    this.children = this.addIndex(parentOf);
    this.toStored = toStored;
    this.storage = storage;
  }

  /** The storage may deliver its list as soon as it is created, so it may have to be created after this object. */
  useStorage(storage: ListStorage): void {
    this.storage = storage;
  }

  /** Must be called before the first item is added. */
  addIndex(keyOf: ItemIndex<Item>['keyOf']): ItemIndex<Item> {
    const index = new ItemIndex(keyOf);
    this.indexes.push(index);
    return index;
  }

  get length(): number {
    return this.items.size;
  }

  [Symbol.iterator](): IterableIterator<Item> {
    return this.items.values();
  }

  get(id: string | null | undefined): Item | undefined {
    return this.items.get(id!);
  }

  has(id: string | null | undefined): boolean {
    return this.items.has(id!);
  }

  /** Returns a copy, so the caller may remove items while iterating. */
  childrenOf(parentId: string): Item[] {
    return this.children.get(parentId);
  }

  /** Starts with the item itself and stays within this list. Stops when `visit` returns false. */
  walkToRoot(id: string | null | undefined, visit: (item: Item) => unknown): void {
    let item = this.get(id);
    // Damaged data may contain a cycle.
    for (let steps = this.length; item && steps && visit(item) !== false; steps--) {
      item = this.get(this.children.keyOf(item));
    }
  }

  /** Sorts items into the order of this list. Items that are not in it come last. */
  inOrder(found: readonly Item[]): Item[] {
    const positions = (this.positions ??= new Map(Array.from(this, (item) => [item, this.nextPosition++])));
    return found
      .map((item) => ({ item, position: positions.get(item) ?? this.nextPosition }))
      .sort((a, b) => a.position - b.position)
      .map(({ item }) => item);
  }

  /**
   * Adds an item, or merges it into the one with its id, and returns the list's object. Does not save to the device.
   */
  put(item: Item): Item {
    const kept = this.items.get(item.id);
    if (kept) return this.change(kept, item);
    this.items.set(item.id, item);
    this.positions?.set(item, this.nextPosition++);
    for (const index of this.indexes) index.add(item);
    return item;
  }

  /** Changes an item of this list and updates the indexes. Does not save to the device. */
  change(kept: Item, changes: Partial<Item>): Item {
    const formerKeys = this.indexes.map((index) => index.keyOf(kept) ?? null);
    merge(kept, changes);
    for (const [position, index] of this.indexes.entries()) {
      if ((index.keyOf(kept) ?? null) === formerKeys[position]) continue;
      index.remove(kept, formerKeys[position]);
      index.add(kept);
    }
    return kept;
  }

  /** Stores what `put` and `change` have changed. */
  save(changed: readonly Item[]): void {
    if (changed.length && this.storage.isWorking()) this.storage.updateItems(this, changed.map(this.toStored));
  }

  /** Returns the items that were removed. */
  remove(ids: Iterable<string>): Item[] {
    const removed: Item[] = [];
    for (const id of ids) {
      const item = this.items.get(id);
      if (!item) continue;
      this.items.delete(id);
      this.positions?.delete(item);
      for (const index of this.indexes) index.remove(item);
      removed.push(item);
    }
    if (removed.length && this.storage.isWorking()) this.storage.removeItems(this, removed.map(this.toStored));
    return removed;
  }

  /** Begins a new list. Nothing is stored until `flush`. */
  startOver(): void {
    this.storage.waitForSetData();
    this.empty();
  }

  flush(): Suspend {
    this.storage.startSetData();
    return this.storage.flushToStorage(this.storage.isWorking() ? Array.from(this, this.toStored) : []);
  }

  /** Forgets everything, on the device too. */
  clear(): void {
    this.empty();
    this.storage.dropStorage();
  }

  /** Fills the list from the device's storage, unless it has items already: those are newer. */
  restore(items: Iterable<Item>): void {
    if (this.length) return logger.error('queue is not empty!');
    for (const item of items) this.put(item);
    this.storage.tidyUp(() => this.flush());
  }

  private empty(): void {
    this.items.clear();
    this.positions = undefined;
    for (const index of this.indexes) index.clear();
  }
}
