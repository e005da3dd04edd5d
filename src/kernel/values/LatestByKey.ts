/** Like `latestOnly`, for reads of many things side by side: only the newest read of each one counts. */
export class LatestByKey {
  private readonly underWay = new Map<string, object>();

  has(key: string): boolean {
    return this.underWay.has(key);
  }

  /** Passes on what `read` answers, unless a newer read of the same thing has started, or it was dropped. */
  async run<T>(key: string, read: () => Promise<T>, apply: (answer: T) => void): Promise<void> {
    const run = {};
    this.underWay.set(key, run);
    try {
      const answer = await read();
      if (this.underWay.get(key) === run) apply(answer);
    } finally {
      if (this.underWay.get(key) === run) this.underWay.delete(key);
    }
  }

  drop(key: string): void {
    this.underWay.delete(key);
  }
}
