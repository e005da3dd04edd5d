export interface ProgressRecord {
  /** The entity type. */
  type: string;
  /** How many of its items have been stored. */
  offset: number;
  /** The id of the last stored item. */
  lastId?: string;
  isLoaded: boolean;
  /**
   * The items are read anew, since events about them were missed. Until the end, the phone goes on with those that it
   * has.
   */
  isOutdated?: boolean;
  /** How often the next page was refused. A loaded type has it if a proxy has refused the rest. */
  refusals?: number;
}

/**
 * The server behind the proxy may have been away for an hour, so each start of the app asks once more for what is
 * missing.
 */
const tryAgain = (record: ProgressRecord): ProgressRecord =>
  record.isLoaded && record.refusals ? { ...record, isOutdated: true, refusals: record.refusals - 1 } : record;

/** How far the download of each type has come. A restart goes on from there. */
export class DownloadProgress {
  /** Kept in memory too: with a full disk, the download would begin again and again. */
  private records: readonly ProgressRecord[];

  constructor(
    private readonly stored: {
      read(): readonly ProgressRecord[] | null;
      save(records: readonly ProgressRecord[]): unknown;
    },
  ) {
    const records: unknown = stored.read();
    this.records = Array.isArray(records) ? (records as ProgressRecord[]).map(tryAgain) : [];
  }

  get(type: string): ProgressRecord {
    return this.records.find((record) => record.type === type) ?? { type, offset: 0, isLoaded: false };
  }

  /** Resolves when the record is stored, or cannot be. */
  async set(record: ProgressRecord): Promise<void> {
    this.records = [...this.records.filter(({ type }) => type !== record.type), record];
    await this.stored.save(this.records);
  }
}
