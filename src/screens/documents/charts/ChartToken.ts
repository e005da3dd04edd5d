import { DateUtils } from '~/kernel/dates/DateUtils';
import { latestOnly } from '~/kernel/values/latestOnly';

const LIFETIME_MS = 3_600_000;

/** The user's token for the chart server. It is renewed only when it is needed. */
export class ChartToken {
  private value = '';
  private expiresAt = 0;
  private renewal?: Promise<string>;
  private readonly renewals = latestOnly();

  constructor(private readonly request: () => Promise<string>) {}

  /** Resolves with an empty text if the server gives no token. */
  get(): Promise<string> {
    if (this.value && DateUtils.getNowTimestamp() < this.expiresAt) return Promise.resolve(this.value);
    return (this.renewal ??= this.renew());
  }

  /** Also discards the answer to a running request: it belongs to the user who has left. */
  forget(): void {
    this.renewals.drop();
    this.renewal = undefined;
    this.value = '';
  }

  private async renew(): Promise<string> {
    const isNewest = this.renewals.next();
    try {
      const value = await this.request();
      if (!isNewest()) return '';
      this.value = value;
      this.expiresAt = DateUtils.getNowTimestamp() + LIFETIME_MS;
      return value;
    } finally {
      if (isNewest()) this.renewal = undefined;
    }
  }
}
