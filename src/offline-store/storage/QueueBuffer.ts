/** A record with an id, or an id by itself. */
export type QueueEntry = { id: string } | string;

/** What an entry does to the list below it. */
export const EntryFlag = {
  /** Adds the record, or merges it into the one with its id. */
  ADDED: 1,
  REMOVED: 2,
  /** Like `ADDED`, for a record that has changed more than once. */
  CHANGED: 3,
  /** Replaces the former record: it was removed, and a new one with its id was added. */
  ADDED_AGAIN: 4,
} as const;
export type EntryFlag = (typeof EntryFlag)[keyof typeof EntryFlag];

/** The stored form: the flags by id, and the entries in the order of their first change. */
export interface BufferRecord {
  map: Readonly<Record<string, EntryFlag>>;
  portions: readonly QueueEntry[];
}

/** Changes that are being written to a file, by id. */
export type TakenChanges = ReadonlyMap<string, { entry: QueueEntry; flag: EntryFlag }>;

export const idOf = (entry: QueueEntry): string => (typeof entry === 'string' ? entry : entry.id);

export const toRecord = (changes: TakenChanges): BufferRecord => ({
  map: Object.fromEntries(Array.from(changes, ([id, { flag }]) => [id, flag])),
  portions: Array.from(changes.values(), ({ entry }) => entry),
});

/** The latest changes of a list, one for each id. */
export class QueueBuffer {
  private readonly changes = new Map<string, { entry: QueueEntry; flag: EntryFlag }>();

  constructor({ map = {}, portions = [] }: Partial<BufferRecord> = {}) {
    for (const entry of portions) this.set(entry, map[idOf(entry)] ?? EntryFlag.ADDED);
  }

  get size(): number {
    return this.changes.size;
  }

  update(entry: QueueEntry): void {
    const former = this.changes.get(idOf(entry))?.flag;
    // The new record comes after those that were there when the old one was removed.
    if (former === EntryFlag.REMOVED) this.changes.delete(idOf(entry));
    const isNew = former === EntryFlag.REMOVED || former === EntryFlag.ADDED_AGAIN;
    this.set(entry, isNew ? EntryFlag.ADDED_AGAIN : former ? EntryFlag.CHANGED : EntryFlag.ADDED);
  }

  remove(id: string): void {
    this.set({ id }, EntryFlag.REMOVED);
  }

  /** Returns the oldest changes. They stay in the buffer until `forget`. */
  take(limit = Infinity): TakenChanges {
    return new Map([...this.changes].slice(0, limit));
  }

  /** Drops the taken changes, except those of ids that have changed again. */
  forget(taken: TakenChanges): void {
    for (const [id, change] of taken) if (this.changes.get(id) === change) this.changes.delete(id);
  }

  private set(entry: QueueEntry, flag: EntryFlag): void {
    this.changes.set(idOf(entry), { entry, flag });
  }
}
