/** A list in one stored value. */
export class LsStoredCollection<Item extends { id: string }> {
  constructor(private readonly stored: { read(): unknown; save(items: readonly Item[]): unknown }) {}

  toArray(): Item[] {
    const stored = this.stored.read();
    return Array.isArray(stored) ? (stored as Item[]) : [];
  }

  /** Resolves when the item is stored, or cannot be. */
  async push(item: Item): Promise<void> {
    await this.stored.save([...this.toArray(), item]);
  }

  remove(id: string): void {
    this.stored.save(this.toArray().filter((item) => item.id !== id));
  }
}
