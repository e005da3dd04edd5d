/** Short enough to fit into a 16 ms frame. */
const SLICE_MS = 8;

/**
 * Runs long work in slices, so that the page stays responsive. The work is a generator, and may be paused or abandoned
 * at each `yield`.
 */
export class SlicedWork {
  private work: Iterator<unknown> | undefined;
  /** Schedules the next slice: a timer would wait at least 4 ms. It is freed only when it is closed. */
  private channel: MessageChannel | undefined;
  private isScheduled = false;

  isWorking(): boolean {
    return Boolean(this.work);
  }

  /** Abandons any running work, and starts `work` in a later task. */
  start(work: Iterator<unknown>): void {
    this.work = work;
    this.schedule();
  }

  stop(): void {
    this.channel?.port1.close();
    this.channel = this.work = undefined;
    this.isScheduled = false;
  }

  /** A slice that is already scheduled takes the new work: a new channel for each would be slow. */
  private schedule(): void {
    if (this.isScheduled) return;
    this.isScheduled = true;
    if (!this.channel) {
      this.channel = new MessageChannel();
      this.channel.port1.onmessage = () => this.run();
    }
    this.channel.port2.postMessage(0);
  }

  private run(): void {
    const { work } = this;
    const endsAt = performance.now() + SLICE_MS;
    this.isScheduled = false;
    while (work && this.work === work && performance.now() < endsAt) {
      if (!work.next().done) continue;
      if (this.work === work) this.stop();
      return;
    }
    if (this.work) this.schedule();
  }
}
