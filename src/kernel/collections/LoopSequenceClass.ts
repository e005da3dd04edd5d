/** Values that follow each other in a circle. */
export class LoopSequenceClass<T> {
  constructor(private readonly values: readonly T[]) {}

  /** The value after another; the first after the last, and after a value that is not among them. */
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
