import { type BufferRecord, EntryFlag, idOf, type QueueEntry } from './QueueBuffer';

/** Copies the defined fields, so that the record keeps its place in the list. */
function merge(kept: object, changes: object): void {
  for (const [field, value] of Object.entries(changes)) {
    if (value !== undefined) (kept as Record<string, unknown>)[field] = value;
  }
}

/** Puts a list together from its stored parts, oldest first. */
export class StoredList {
  private readonly entries = new Map<string, QueueEntry>();

  apply({ map = {}, portions = [] }: Partial<BufferRecord>): void {
    for (const entry of portions) {
      const id = idOf(entry);
      if (id) this.applyEntry(id, entry, map[id]);
    }
  }

  toArray(): QueueEntry[] {
    return [...this.entries.values()];
  }

  private applyEntry(id: string, entry: QueueEntry, flag?: EntryFlag): void {
    if (flag === EntryFlag.REMOVED || flag === EntryFlag.ADDED_AGAIN) this.entries.delete(id);
    if (flag === EntryFlag.REMOVED) return;
    const kept = this.entries.get(id);
    if (typeof kept === 'object' && typeof entry === 'object') merge(kept, entry);
    else this.entries.set(id, entry);
  }
}
