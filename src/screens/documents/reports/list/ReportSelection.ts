import { action, makeObservable, observable, runInAction } from 'mobx';
import { latestOnly } from '~/kernel/values/latestOnly';

/** The ids of the ticked reports, the last ticked one first. Most of them may have no row yet. */
export class ReportSelection {
  /** All reports that are listed are ticked, or will be once their ids are known. */
  isSelectedAll = false;
  /** A map, because each tick must tell only its own row. */
  private readonly ticked = observable.map<string, true>([], { deep: false });
  /** Unticked since the ids of all reports were asked for. */
  private unticked = new Set<string>();
  private readonly requests = latestOnly();
  private isAsking = false;

  constructor() {
    makeObservable<this, 'tick'>(this, {
      isSelectedAll: observable,
      tick: action,
      untick: action,
      clear: action,
      endSelectAll: action,
    });
  }

  get size(): number {
    return this.ticked.size;
  }

  get ids(): string[] {
    return [...this.ticked.keys()].reverse();
  }

  has(id: string): boolean {
    return this.ticked.has(id);
  }

  select(id: string, isSelected: boolean): void {
    if (isSelected) this.tick([id]);
    else this.untick([id]);
  }

  /** Ticks the rows that are shown at once, and the others when `readIds` has answered. Rejects as `readIds` does. */
  async selectAll(shownIds: readonly string[], readIds: () => Promise<readonly string[]>): Promise<void> {
    const isNewest = this.requests.next();
    this.isAsking = true;
    this.unticked = new Set();
    this.tick(shownIds);
    runInAction(() => (this.isSelectedAll = true));
    try {
      const ids = await readIds();
      if (isNewest()) this.tick(ids.filter((id) => !this.unticked.has(id)));
    } catch (failure) {
      if (!isNewest()) return;
      this.endSelectAll();
      throw failure;
    } finally {
      if (isNewest()) this.isAsking = false;
    }
  }

  untick(ids: readonly string[]): void {
    for (const id of ids) {
      this.ticked.delete(id);
      this.unticked.add(id);
    }
  }

  /** Rows have arrived. One that is not ticked ends "all". */
  onRowsLoaded(ids: readonly string[]): void {
    if (this.isSelectedAll && !this.isAsking && !ids.every((id) => this.has(id))) this.endSelectAll();
  }

  /** Other reports are listed now, or one of them was unticked. The ticks stay. */
  endSelectAll(): void {
    this.isSelectedAll = false;
  }

  clear(): void {
    this.requests.drop();
    this.isAsking = false;
    this.ticked.clear();
    this.endSelectAll();
  }

  private tick(ids: readonly string[]): void {
    // The list's first report is ticked last, and so stands first.
    for (const id of ids.toReversed()) {
      this.ticked.set(id, true);
      this.unticked.delete(id);
    }
  }
}
