import { LsStorage } from '~/kernel/storage/LsStorage';

/** A list in one item of local storage. */
export class LsStoredCollection<Item extends { id: string }> extends LsStorage<Item[]> {
  toArray(): Item[] {
    const stored: unknown = this.read();
    return Array.isArray(stored) ? (stored as Item[]) : [];
  }

  push(item: Item): void {
    this.save([...this.toArray(), item]);
  }

  remove(id: string): void {
    this.save(this.toArray().filter((item) => item.id !== id));
  }
}
