import { CommonLogger } from '../base/CommonLogger';

interface Reading<Answer> {
  answer: Promise<Answer>;
  isOutdated?: true;
}

/** Reads something when it is first needed, and again after it has expired. Callers share a read under way. */
export class KeptAnswer<Answer extends object> {
  /** The last answer, which may have expired. */
  known?: Answer;
  private reading?: Reading<Answer>;

  constructor(private readonly read: () => Promise<Answer>) {}

  /** Fails only if nothing is known: a later failure leaves the former answer, and the next call tries again. */
  async get(): Promise<Answer> {
    const reading = (this.reading ??= { answer: this.read() });
    try {
      const answer = await reading.answer;
      if (!reading.isOutdated) return (this.known = answer);
    } catch (failure) {
      if (this.reading === reading) this.reading = undefined;
      if (!reading.isOutdated) {
        if (!this.known) throw failure;
        CommonLogger.error('the former answer is kept, since it could not be read again', failure);
        return this.known;
      }
    }
    return this.get();
  }

  /** An answer that is under way is outdated too: whoever waits for it gets the next one. */
  expire(): void {
    if (this.reading) this.reading.isOutdated = true;
    this.reading = undefined;
  }

  forget(): void {
    this.expire();
    this.known = undefined;
  }
}
