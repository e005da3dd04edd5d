type Write = () => Promise<void>;

/**
 * Puts the writes of events and of loads into one order. The answer to a load may be older than an event that came
 * meanwhile, and would undo it for good; so the writes of these events follow it once more.
 */
export class LoadedRows {
  /** For each load under way, the writes of the events since its request. */
  private readonly loads = new Set<Write[]>();
  private last: Promise<unknown> = Promise.resolve();

  writeEvent(write: Write): Promise<void> {
    for (const missed of this.loads) missed.push(write);
    return this.inOrder(write);
  }

  async load<Answer>(ask: () => PromiseLike<Answer>, write: (answer: Answer) => Promise<void>): Promise<Answer> {
    const missed: Write[] = [];
    this.loads.add(missed);
    try {
      const answer = await ask();
      await this.inOrder(async () => {
        if (!this.loads.has(missed)) throw new Error('the data were dropped during the request');
        await write(answer);
        for (const writeAgain of missed) await writeAgain();
      });
      return answer;
    } finally {
      this.loads.delete(missed);
    }
  }

  /**
   * Call it before the tables are emptied. The answers to loads under way are then not written: another user may log
   * in.
   */
  forget(): void {
    this.loads.clear();
  }

  private inOrder(write: Write): Promise<void> {
    const result = this.last.then(write);
    this.last = result.catch(() => {});
    return result;
  }
}
