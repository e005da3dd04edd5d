import { ClientException } from '../base/ClientException';

export class Collection<T> {
  protected items: T[] = [];

  size(): number {
    return this.items.length;
  }

  isEmpty(): boolean {
    return !this.items.length;
  }

  contains(item: T): boolean {
    return this.items.includes(item);
  }

  containsAll(items: readonly T[]): boolean {
    const own = new Set(this.items);
    return items.every((item) => own.has(item));
  }

  /** Returns the internal array, not a copy. */
  toArray(): T[] {
    return this.items;
  }

  push(item: T): void {
    this.items.push(item);
  }

  clear(): void {
    this.items = [];
  }

  first(): T {
    return this.at(0);
  }

  last(): T {
    return this.at(-1);
  }

  private at(index: number): T {
    if (this.isEmpty()) throw new ClientException('Have no elements in collection');
    return this.items.at(index)!;
  }
}
