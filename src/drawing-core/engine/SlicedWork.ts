/** Short enough for a frame of 16 ms to keep its rhythm. */
const SLICE_MS = 8;

/**
 * Does long work in slices, between which the page answers the user. The work is a generator: it may be paused, or
 * dropped, at each `yield`.
 */
export class SlicedWork {
  private work: Iterator<unknown> | undefined;
  /** Brings the next slice: timers would wait at least 4 ms for it. */
  private channel: MessageChannel | undefined;

  isWorking(): boolean {
    return Boolean(this.work);
  }

  /** Begins after the current code has finished, and drops what was under way. */
  start(work: Iterator<unknown>): void {
    this.stop();
    this.work = work;
    this.channel = new MessageChannel();
    this.channel.port1.onmessage = () => this.run(work);
    this.channel.port2.postMessage(0);
  }

  stop(): void {
    this.channel?.port1.close();
    this.channel = this.work = undefined;
  }

  private run(work: Iterator<unknown>): void {
    const endsAt = performance.now() + SLICE_MS;
    while (this.work === work && performance.now() < endsAt) {
      if (!work.next().done) continue;
      if (this.work === work) this.stop();
      return;
    }
    if (this.work === work) this.channel!.port2.postMessage(0);
  }
}
