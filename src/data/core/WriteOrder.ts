/**
 * Starts a write to an item only when the earlier writes to that item have ended: requests that travel side by side may
 * arrive in any order, and an older value would win. Writes to other items do not wait.
 */
export class WriteOrder {
  /** By item id, the end of its newest write. Never rejects. */
  private lastWrites = new Map<string, Promise<unknown>>();

  run<T>(ids: readonly string[], write: () => Promise<T>): Promise<T> {
    const { lastWrites } = this;
    const start = async () => {
      if (lastWrites !== this.lastWrites) throw undefined;
      return write();
    };
    const earlier = ids.flatMap((id) => lastWrites.get(id) ?? []);
    const result = earlier.length ? Promise.all(earlier).then(start) : start();
    const release = () => {
      for (const id of ids) if (lastWrites.get(id) === ended) lastWrites.delete(id);
    };
    const ended: Promise<void> = result.then(release, release);
    for (const id of ids) lastWrites.set(id, ended);
    return result;
  }

  /** The writes that have not begun yet reject with `undefined`, like a cancelled request. */
  cancelWaiting(): void {
    this.lastWrites = new Map();
  }
}
