/** Short enough for a frame of 16 ms to keep its rhythm. */
const SLICE_MS = 8;

/**
 * Does long work in slices, between which the page answers the user. The work is a generator: it may be paused, or
 * dropped, at each `yield`.
 */
export class SlicedWork {
  private work: Iterator<unknown> | undefined;
  // Timers would wait at least 4 ms between slices.
  private readonly channel = new MessageChannel();

  constructor() {
    this.channel.port1.onmessage = ({ data }) => this.run(data as number);
  }

  private runs = 0;

  isWorking(): boolean {
    return Boolean(this.work);
  }

  /** Begins after the current code has finished, and drops what was under way. */
  start(work: Iterator<unknown>): void {
    this.work = work;
    this.channel.port2.postMessage(++this.runs);
  }

  stop(): void {
    this.work = undefined;
  }

  private run(number: number): void {
    const { work } = this;
    if (!work || number !== this.runs) return;
    const endsAt = performance.now() + SLICE_MS;
    do {
      if (work.next().done) {
        if (this.work === work) this.work = undefined;
        return;
      }
    } while (this.work === work && performance.now() < endsAt);
    if (this.work === work) this.channel.port2.postMessage(number);
  }
}
