/** Finds the items that share a key, such as the id of their parent, without a search. */
export class ItemIndex<Item> {
  private readonly groups = new Map<string, Set<Item>>();

  constructor(readonly keyOf: (item: Item) => string | null | undefined) {}

  /** Returns a copy, so the caller may remove items while iterating. */
  get(key: string): Item[] {
    const group = this.groups.get(key);
    return group ? [...group] : [];
  }

  count(key: string): number {
    return this.groups.get(key)?.size ?? 0;
  }

  keys(): string[] {
    return [...this.groups.keys()];
  }

  add(item: Item): void {
    const key = this.keyOf(item);
    if (!key) return;
    const group = this.groups.get(key);
    if (group) group.add(item);
    else this.groups.set(key, new Set([item]));
  }

  remove(item: Item, key = this.keyOf(item)): void {
    const group = key ? this.groups.get(key) : undefined;
    if (group?.delete(item) && !group.size) this.groups.delete(key!);
  }

  clear(): void {
    this.groups.clear();
  }
}
