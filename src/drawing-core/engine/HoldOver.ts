type Waiter = (this: HoldOver, values: readonly unknown[]) => unknown;

/**
 * The deferred that the engine's operations return to hosts. Each `then` callback runs once, on success or failure
 * alike. Only the first result counts.
 */
export class HoldOver {
  isDone = false;
  isFail = false;
  isResulted = false;
  isDestroyed = false;
  /** The values it was resolved or rejected with. Cleared once a callback has received them. */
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
    if (this.isResulted) return this;
    this.isDone = true;
    return this.deliver(values);
  }

  reject(...values: unknown[]): this {
    if (this.isResulted) return this;
    this.isFail = true;
    return this.deliver(values);
  }

  /** Returns a callback that resolves this with the array of its arguments. */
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
    for (const waiter of waiters) {
      try {
        waiter.call(this, values);
      } catch (failure) {
        // The engine settles several results in a row: one host's mistake must not keep the others waiting.
        reportError(failure);
      }
    }
    if (waiters.length) this.destroy();
    return this;
  }
}
