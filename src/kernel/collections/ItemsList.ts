import { KeyedCollection } from './KeyedCollection';

/** A `KeyedCollection` with the method names of the older code. */
export class ItemsList<T extends { id: string | number }> {
  private readonly items = new KeyedCollection<T>();

  addItem(item: T | null | undefined): void {
    if (item) this.items.add(item);
  }

  addItems(list: readonly (T | null | undefined)[]): void {
    for (const item of list) this.addItem(item);
  }

  /** Removes the ids whose flag is set. */
  removeItems(flags: Readonly<Record<string, unknown>>): void {
    this.items.deleteByPredicate(({ id }) => Object.hasOwn(flags, id) && flags[id]);
  }

  getItem(id: T['id']): T | undefined {
    return this.items.get(id);
  }

  getItems(test: (item: T) => unknown): T[] {
    return this.items.getByPredicate(test);
  }

  getAll(): T[] {
    return this.getItems(() => true);
  }

  walkInItems(visit: (item: T) => unknown): void {
    this.getAll().forEach(visit);
  }

  clear(): void {
    this.items.clear();
  }
}
