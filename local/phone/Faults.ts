/** Makes one operation of the phone fail with `code`, or stops the app at it. */
export type Fault = {
  /**
   * A method of files, transfers, the camera or the database, such as "write", or "setItem" of local storage.
   * Without one, every change of stored data counts.
   */
  operation?: string;
  /** A substring of the file's address, the table's name or the item's key. */
  path?: string;
  /** Which of the matching operations is affected. The default is the first. */
  nth?: number;
} & ({ code: number } | { stop: 'before' | 'halfway' | 'after' });

export interface Operation<Result> {
  name: string;
  address: string;
  run: () => Promise<Result>;
  /** Only for operations that write: does part of the work, as if the app were killed in the middle. */
  runHalf?: () => Promise<unknown>;
}

/** What a full disk still allows. */
const FREEING = new Set(['remove', 'removeItem', 'clear', 'delete', 'dropTable', 'dropDatabase']);
const DISK_FULL = { code: 10 };

const never = new Promise<never>(() => {});

/** Lets chosen operations fail and stops the phone at a chosen one. */
export class Faults {
  /** Resolves when the phone has stopped and no longer touches its storage: the moment to restart. */
  readonly stopped: Promise<void>;
  isStopped = false;
  isDiskFull = false;
  private tellStopped = () => {};
  private readonly waiting: { fault: Fault; left: number }[] = [];
  private readonly running = new Set<Promise<unknown>>();

  constructor(private readonly onStop = () => {}) {
    this.stopped = new Promise((resolve) => (this.tellStopped = resolve));
  }

  add(fault: Fault): void {
    this.waiting.push({ fault, left: fault.nth ?? 1 });
  }

  /** Stops the phone at once. */
  stopNow(): Promise<void> {
    void this.stop({}, 'before');
    return this.stopped;
  }

  /** Runs an operation. Once the phone has stopped, the returned promise never settles. */
  async run<Result>(operation: Operation<Result>): Promise<Result> {
    if (this.isStopped) return never;
    const fault = this.take(operation.name, operation.address, Boolean(operation.runHalf));
    if (fault && 'code' in fault) throw { code: fault.code };
    if (fault) {
      // What leaves the phone must have arrived before the app is stopped: a stopped one sends nothing.
      if (fault.stop === 'after' && !operation.runHalf) await operation.run().catch(() => {});
      return this.stop(operation, fault.stop);
    }

    const work = operation.run();
    if (operation.runHalf) this.running.add(work);
    try {
      return await work;
    } finally {
      this.running.delete(work);
      if (this.isStopped) await never;
    }
  }

  /**
   * Runs a write of local storage. It is synchronous, so the app goes on after a stop, but without any effect.
   */
  runNow(name: string, address: string, write: () => void): void {
    if (this.isStopped) return;
    const fault = this.take(name, address, true);
    if (fault && 'code' in fault) throw new DOMException('The disk is full', 'QuotaExceededError');
    if (!fault) return write();
    if (fault.stop === 'after') write();
    void this.stop({}, 'before');
  }

  private take(name: string, address: string, isChange: boolean): Fault | undefined {
    if (this.isDiskFull && isChange && !FREEING.has(name)) return DISK_FULL;
    const matching = this.waiting.filter(
      ({ fault }) => (fault.operation ? fault.operation === name : isChange) && address.includes(fault.path ?? ''),
    );
    for (const each of matching) each.left--;
    const hit = matching.find(({ left }) => !left);
    if (hit) this.waiting.splice(this.waiting.indexOf(hit), 1);
    return hit?.fault;
  }

  private async stop(
    { run, runHalf }: Partial<Operation<unknown>>,
    moment: 'before' | 'halfway' | 'after',
  ): Promise<never> {
    this.isStopped = true;
    this.onStop();
    const last = moment === 'after' ? runHalf && run?.() : moment === 'halfway' && runHalf?.();
    await Promise.allSettled([last, ...this.running]);
    this.tellStopped();
    return never;
  }
}
