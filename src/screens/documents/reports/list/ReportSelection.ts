import { action, makeObservable, observable, runInAction } from 'mobx';

/** What the user has done since the ids of all reports were asked for. */
interface Asking {
  /** Ticked only because they were shown. */
  shown: Set<string>;
  unticked: Set<string>;
}

/** The ids of the ticked reports, the last ticked one first. Most of them may have no row yet. */
export class ReportSelection {
  /** All reports that are listed are ticked, or will be once their ids are known. */
  isSelectedAll = false;
  /** A map, because each tick must tell only its own row. */
  private readonly ticked = observable.map<string, true>([], { deep: false });
  /** The newest request, until it has been answered or dropped. */
  private asking?: Asking;

  constructor() {
    makeObservable<this, 'tick'>(this, {
      isSelectedAll: observable,
      select: action,
      tick: action,
      untick: action,
      clear: action,
      endSelectAll: action,
      onListRestarted: action,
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
    if (isSelected) {
      this.asking?.unticked.delete(id);
      this.tick([id]);
    } else {
      this.untick([id]);
      // Whoever takes back his last tick wants none of those that are still being asked for.
      if (!this.size) this.clear();
    }
  }

  /** Ticks the rows that are shown at once, and the others when `readIds` has answered. Rejects as `readIds` does. */
  async selectAll(shownIds: readonly string[], readIds: () => Promise<readonly string[]>): Promise<void> {
    const shown = new Set([...(this.asking?.shown ?? []), ...shownIds.filter((id) => !this.has(id))]);
    const asking = (this.asking = { shown, unticked: new Set<string>() });
    this.tick(shownIds);
    runInAction(() => (this.isSelectedAll = true));
    try {
      const ids = await readIds();
      if (asking === this.asking) this.tick(ids.filter((id) => !asking.unticked.has(id)));
    } catch (failure) {
      if (asking !== this.asking) return;
      this.endSelectAll();
      throw failure;
    } finally {
      if (asking === this.asking) this.asking = undefined;
    }
  }

  untick(ids: readonly string[]): void {
    for (const id of ids) {
      this.ticked.delete(id);
      this.asking?.shown.delete(id);
      this.asking?.unticked.add(id);
    }
    if (!this.size && !this.asking) this.endSelectAll();
  }

  /** Rows have arrived. One that is not ticked ends "all". */
  onRowsLoaded(ids: readonly string[]): void {
    if (this.isSelectedAll && !this.asking && !ids.every((id) => this.has(id))) this.endSelectAll();
  }

  /** One of the listed reports was unticked. The other ticks stay. */
  endSelectAll(): void {
    this.isSelectedAll = false;
  }

  /** Other reports are listed now. The ticks stay, except those of an "all" whose ids have not arrived. */
  onListRestarted(): void {
    for (const id of this.asking?.shown ?? []) this.ticked.delete(id);
    this.asking = undefined;
    this.endSelectAll();
  }

  clear(): void {
    this.asking = undefined;
    this.ticked.clear();
    this.endSelectAll();
  }

  private tick(ids: readonly string[]): void {
    // The list's first report is ticked last, and so stands first.
    for (const id of ids.toReversed()) this.ticked.set(id, true);
  }
}
