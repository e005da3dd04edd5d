import { Collection } from './Collection';

/** A collection used from its end. */
export class Stack<T> extends Collection<T> {
  /** Takes over the list itself. */
  setItems(items: T[]): void {
    this.items = items;
  }

  pop(): T | undefined {
    return this.items.pop();
  }
}
