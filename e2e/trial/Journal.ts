/** What became of a change. "unclear": it has failed or was cut off, and the server may have it all the same. */
export type Outcome = 'confirmed' | 'unclear';

interface Write {
  value: unknown;
  by: string;
  outcome: Outcome;
}

/**
 * What the user was told of each value. One session alone changes a value, so that nobody else's later change can hide
 * a lost one.
 */
export class Journal {
  private readonly writes = new Map<string, Write[]>();

  /** Call it when the change begins. The returned function takes its outcome. */
  begin(key: string, value: unknown, by: string): (outcome: Outcome) => void {
    const write: Write = { value, by, outcome: 'unclear' };
    this.writes.set(key, [...(this.writes.get(key) ?? []), write]);
    return (outcome) => (write.outcome = outcome);
  }

  /** The last confirmed value and those that were tried later. `first` is what was there before. */
  *expected(first: (key: string) => unknown): Generator<{ key: string; allowed: unknown[]; story: string }> {
    for (const [key, writes] of this.writes) {
      const last = writes.findLastIndex(({ outcome }) => outcome === 'confirmed');
      const allowed = writes.slice(Math.max(last, 0)).map(({ value }) => value);
      if (last < 0) allowed.push(first(key));
      const story = writes.map(({ value, by, outcome }) => `${by}: ${JSON.stringify(value)} ${outcome}`).join('; ');
      yield { key, allowed, story };
    }
  }
}
