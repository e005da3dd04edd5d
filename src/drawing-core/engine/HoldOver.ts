type Waiter = (this: HoldOver, values: readonly unknown[]) => unknown;

/** The outcome that the engine's operations give to hosts. Waiters hear of success and failure alike, once. */
export class HoldOver {
  isDone = false;
  isFail = false;
  isResulted = false;
  isDestroyed = false;
  /** What it was resolved or rejected with, until a waiter has had it. */
  res: readonly unknown[] = [];
  private waiters: Waiter[] = [];

  // oxlint-disable-next-line unicorn/no-thenable -- hosts wait with then(), and may await it
  then(waiter: Waiter): void {
    if (!this.isResulted) {
      this.waiters.push(waiter);
      return;
    }
    waiter.call(this, this.res);
    this.destroy();
  }

  resolve(...values: unknown[]): this {
    this.isDone = true;
    return this.deliver(values);
  }

  reject(...values: unknown[]): this {
    this.isFail = true;
    return this.deliver(values);
  }

  /** A callback that resolves with the list of what it is given. */
  await(): (...values: unknown[]) => void {
    return (...values) => void this.resolve(values);
  }

  destroy(): void {
    this.isDestroyed = true;
    this.waiters = [];
    this.res = [];
  }

  private deliver(values: readonly unknown[]): this {
    this.res = values;
    this.isResulted = true;
    const waiters = this.waiters;
    for (const waiter of waiters) waiter.call(this, values);
    if (waiters.length) this.destroy();
    return this;
  }
}
