import type { Suspend } from '~/kernel/base/Suspend';
import { makeLogger } from '~/kernel/base/makeLogger';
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
  private readonly items = new Map<string, Item>();
  private readonly children = new Map<string, Set<Item>>();
  private readonly parentOf: (item: Item) => string | null | undefined;
  private readonly toStored: (item: Item) => unknown;
  private storage: QueueStorage;

  constructor({ parentOf = parentIdOf, toStored = (item) => item, storage = noStorage }: ItemsOptions<Item> = {}) {
    this.parentOf = parentOf;
    this.toStored = toStored;
    this.storage = storage;
  }

  /** The storage hands over its list as soon as it has one, so it may have to be made after the items. */
  useStorage(storage: QueueStorage): void {
    this.storage = storage;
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
    return [...(this.children.get(parentId) ?? [])];
  }

  /** Adds an item, or lays its fields over the one with its id. Answers the one that is kept. Not stored yet. */
  put(item: Item): Item {
    const kept = this.items.get(item.id);
    if (kept) return this.change(kept, item);
    this.items.set(item.id, item);
    this.attach(item, this.parentOf(item));
    return item;
  }

  /** Changes an item that is already here. Not stored yet. */
  change(kept: Item, changes: Partial<Item>): Item {
    const formerParent = this.parentOf(kept);
    merge(kept, changes);
    const parent = this.parentOf(kept);
    if (parent !== formerParent) {
      this.detach(kept, formerParent);
      this.attach(kept, parent);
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
      this.detach(item, this.parentOf(item));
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
    this.children.clear();
  }

  private attach(item: Item, parentId: string | null | undefined): void {
    if (!parentId) return;
    const siblings = this.children.get(parentId);
    if (siblings) siblings.add(item);
    else this.children.set(parentId, new Set([item]));
  }

  private detach(item: Item, parentId: string | null | undefined): void {
    const siblings = parentId ? this.children.get(parentId) : undefined;
    if (siblings?.delete(item) && !siblings.size) this.children.delete(parentId!);
  }
}
