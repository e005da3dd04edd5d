export class MultiMapClass<Key, Value> {
  private readonly lists = new Map<Key, Value[]>();

  add(key: Key, value: Value): void {
    const list = this.lists.get(key);
    if (list) list.push(value);
    else this.lists.set(key, [value]);
  }

  getMap(): ReadonlyMap<Key, Value[]> {
    return this.lists;
  }
}
