export class LoopSequenceClass<T> {
  constructor(private readonly values: readonly T[]) {}

  /** Returns the value after `value`. Returns the first if `value` is the last or unknown. */
  getNext(value?: T): T | undefined {
    return this.values[this.getNextItemId(this.getItemId(value))];
  }

  getFirst(): T | undefined {
    return this.values[0];
  }

  getItemId(value: T | undefined): number {
    return this.values.indexOf(value as T);
  }

  getNextItemId(index: number): number {
    return index + 1 < this.values.length ? index + 1 : 0;
  }
}
