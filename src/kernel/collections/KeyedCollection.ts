import { IdentifiableUtils } from '../values/IdentifiableUtils';

type Test<T> = (item: T) => unknown;

/** Items by id. A new version of an item takes the place of the old one. */
export class KeyedCollection<T extends { id: unknown }> {
  private items = new Map<T['id'], T>();

  setList(list: readonly T[]): void {
    this.items = IdentifiableUtils.asMap(list);
  }

  addItems(list: readonly T[]): void {
    for (const item of IdentifiableUtils.asMap(list).values()) this.add(item);
  }

  get(id: T['id']): T | undefined {
    return this.items.get(id);
  }

  getByPredicate(test?: Test<T>): T[] {
    return test ? [...this.items.values()].filter(test) : [];
  }

  add(item: T): this {
    this.items.set(item.id, item);
    return this;
  }

  delete(id: T['id']): this {
    this.items.delete(id);
    return this;
  }

  deleteByPredicate(test?: Test<T>): this {
    for (const { id } of this.getByPredicate(test)) this.delete(id);
    return this;
  }

  clear(): this {
    this.items.clear();
    return this;
  }
}
