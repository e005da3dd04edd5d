import { Collection } from './Collection';

export class Stack<T> extends Collection<T> {
  /** Uses the array itself, not a copy. */
  setItems(items: T[]): void {
    this.items = items;
  }

  pop(): T | undefined {
    return this.items.pop();
  }
}
