/** Short enough to fit into a 16 ms frame. */
const SLICE_MS = 8;

/**
 * Runs long work in slices, so that the page stays responsive. The work is a generator, and may be paused or abandoned
 * at each `yield`.
 */
export class SlicedWork {
  private work: Iterator<unknown> | undefined;
  /** Schedules the next slice: a timer would wait at least 4 ms. */
  private channel: MessageChannel | undefined;

  isWorking(): boolean {
    return Boolean(this.work);
  }

  /** Abandons any running work, and starts `work` in a later task. */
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
