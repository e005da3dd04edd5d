type Step<Values extends unknown[]> = (...values: Values) => void;

/**
 * Processes a list, which may grow, in slices of `maxPortions` items, one per task. `SlicedWork` slices by time
 * instead.
 */
export class Portion {
  private static delayMs = 0;

  isWorking = false;
  getLen = (): number => 0;
  private steps: { first?: Step<[from: number]>; process?: Step<[from: number, to: number]>; last?: Step<[]> } = {};
  private stopped: Step<[]> | undefined;
  private timer = 0;
  private readonly maxPortions: number;

  /** Sets the pause between slices, for all instances. */
  static setTimeout(delayMs: number): void {
    Portion.delayMs = delayMs;
  }

  constructor({ maxPortions }: { maxPortions: number }) {
    this.maxPortions = maxPortions;
  }

  pushFirst(first: Step<[from: number]>): this {
    this.steps.first = first;
    return this;
  }

  /** `from` and `to` are both inclusive. */
  pushProcess(process: Step<[from: number, to: number]>): this {
    this.steps.process = process;
    return this;
  }

  pushLast(last: Step<[]>): this {
    this.steps.last = last;
    return this;
  }

  onGetLen(getLen: () => number): this {
    this.getLen = getLen;
    return this;
  }

  onStop(stopped: Step<[]>): this {
    this.stopped = stopped;
    return this;
  }

  start(from = 0): this {
    if (!this.isFilled()) return this;
    this.stop();
    this.isWorking = true;
    this.schedule(this.walk(from));
    return this;
  }

  stop(): this {
    if (!this.isFilled()) return this;
    clearTimeout(this.timer);
    this.timer = 0;
    this.isWorking = false;
    this.stopped?.();
    return this;
  }

  clean(): this {
    this.stop();
    this.steps = {};
    return this.onGetLen(() => 0);
  }

  private isFilled(): boolean {
    return Object.keys(this.steps).length > 0;
  }

  private *walk(start: number): Generator<void> {
    yield this.steps.first?.(start);
    for (let from = start, isLast = false; !isLast; from += this.maxPortions) {
      const length = this.getLen();
      isLast = from + this.maxPortions > length;
      yield this.steps.process?.(from, Math.min(from + this.maxPortions, length) - 1);
    }
    this.isWorking = false;
    this.steps.last?.();
  }

  private schedule(walk: Generator<void>): void {
    const timer = (this.timer = window.setTimeout(() => {
      // The step itself may have stopped the walk, or begun another.
      if (!walk.next().done && this.timer === timer) this.schedule(walk);
    }, Portion.delayMs));
  }
}
