import type { Suspend } from '~/kernel/base/Suspend';
import { makeLogger } from '~/kernel/base/makeLogger';
import { ItemIndex } from './ItemIndex';
import { noStorage } from './noStorage';
import type { QueueStorage } from './QueueStorage';

export interface ItemsOptions<Item extends { id: string }> {
  /** The id of what an item lies directly below. */
  parentOf?: (item: Item) => string | null | undefined;
  /** The plain form in which an item is stored. */
  toStored?: (item: Item) => unknown;
  storage?: QueueStorage;
}

const logger = makeLogger('persisted-items');

const parentIdOf = (item: object) => (item as { parentId?: string | null }).parentId;

/** Lays the defined fields over an item, which stays the same object: others hold it too. */
function merge<Item extends object>(item: Item, changes: Partial<Item>): void {
  for (const field of Object.keys(changes) as (keyof Item)[]) {
    if (changes[field] !== undefined) item[field] = changes[field] as Item[keyof Item];
  }
}

/**
 * The items of one collection by id, in the order in which they came, kept on the device. Knows what lies below what, so
 * items change only through it.
 */
export class PersistedItems<Item extends { id: string }> {
  readonly children: ItemIndex<Item>;
  private readonly items = new Map<string, Item>();
  private readonly indexes: ItemIndex<Item>[] = [];
  /** Made when first needed: the largest lists never need it. */
  private arrivals: Map<Item, number> | undefined;
  private arrived = 0;
  private readonly toStored: (item: Item) => unknown;
  private storage: QueueStorage;

  constructor({ parentOf = parentIdOf, toStored = (item) => item, storage = noStorage }: ItemsOptions<Item> = {}) {
    this.children = this.addIndex(parentOf);
    this.toStored = toStored;
    this.storage = storage;
  }

  /** The storage hands over its list as soon as it has one, so it may have to be made after the items. */
  useStorage(storage: QueueStorage): void {
    this.storage = storage;
  }

  /** Before the first item comes. */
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

  /** A copy: the caller may remove what it walks over. */
  childrenOf(parentId: string): Item[] {
    return this.children.get(parentId);
  }

  /** From the item itself upwards, within this list. The visitor ends the walk with false. */
  walkToRoot(id: string | null | undefined, visit: (item: Item) => unknown): void {
    let item = this.get(id);
    // A damaged tree may lead in a circle.
    for (let steps = this.length; item && steps && visit(item) !== false; steps--) {
      item = this.get(this.children.keyOf(item));
    }
  }

  /** Puts items that were found through an index into the order of the whole list. Strangers come last. */
  inOrder(found: readonly Item[]): Item[] {
    const arrivals = (this.arrivals ??= new Map(Array.from(this, (item) => [item, this.arrived++])));
    return found
      .map((item) => ({ item, arrival: arrivals.get(item) ?? this.arrived }))
      .sort((a, b) => a.arrival - b.arrival)
      .map(({ item }) => item);
  }

  /** Adds an item, or lays its fields over the one with its id. Answers the one that is kept. Not stored yet. */
  put(item: Item): Item {
    const kept = this.items.get(item.id);
    if (kept) return this.change(kept, item);
    this.items.set(item.id, item);
    this.arrivals?.set(item, this.arrived++);
    for (const index of this.indexes) index.add(item);
    return item;
  }

  /** Changes an item that is already here. Not stored yet. */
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

  /** Answers the items that were here. */
  remove(ids: Iterable<string>): Item[] {
    const removed: Item[] = [];
    for (const id of ids) {
      const item = this.items.get(id);
      if (!item) continue;
      this.items.delete(id);
      this.arrivals?.delete(item);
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

  /** Takes over the stored list. What is here already is newer. */
  restore(items: Iterable<Item>): void {
    if (this.length) return logger.error('queue is not empty!');
    for (const item of items) this.put(item);
  }

  private empty(): void {
    this.items.clear();
    this.arrivals = undefined;
    for (const index of this.indexes) index.clear();
  }
}
