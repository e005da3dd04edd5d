/** For how long a browser may keep the changes of local storage before it writes them to the disk. */
const LATE_MS = 30_000;

interface Change {
  at: number;
  key: string;
  former: string | null;
}

/** Sets all keys of local storage back to one earlier moment, as an app finds them after its web view was killed. */
export class StorageHistory {
  private changes: Change[] = [];

  constructor(
    private readonly area: Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>,
    private readonly now = () => performance.now(),
  ) {}

  /** Call it before each change of the key. */
  note(key: string): void {
    const at = this.now();
    if (this.changes.length && this.changes[0]!.at < at - 2 * LATE_MS) {
      this.changes = this.changes.filter((change) => change.at >= at - LATE_MS);
    }
    this.changes.push({ at, key, former: this.area.getItem(key) });
  }

  /** Ages all changes, as if the page had been open for long enough. */
  writeAll(): void {
    this.changes = [];
  }

  goBack(duration = LATE_MS): void {
    const moment = this.now() - duration;
    while (this.changes.length && this.changes.at(-1)!.at > moment) {
      const { key, former } = this.changes.pop()!;
      if (former === null) this.area.removeItem(key);
      else this.area.setItem(key, former);
    }
  }
}
