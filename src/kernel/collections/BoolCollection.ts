export class BoolCollection<Key = string> {
  private readonly keys = new Set<Key>();

  add(key: Key): this {
    this.keys.add(key);
    return this;
  }

  has(key: Key): boolean {
    return this.keys.has(key);
  }

  delete(key: Key): this {
    this.keys.delete(key);
    return this;
  }

  clear(): this {
    this.keys.clear();
    return this;
  }

  size(): number {
    return this.keys.size;
  }

  isEmpty(): boolean {
    return !this.keys.size;
  }
}
