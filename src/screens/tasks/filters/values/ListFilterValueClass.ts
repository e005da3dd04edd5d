import { latestOnly } from '~/kernel/values/latestOnly';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import type { Elements } from '~/page-framework/dom/dom';
import { PaneFilterValueClass, type StoredValue } from './FilterValueClass';

interface Pane {
  prepareContent(element: Elements): void;
  setSelected(ids: readonly string[]): void;
  setLoading(isLoading?: boolean): void;
  getSelected(): string | undefined | readonly (string | { id: string })[];
}

/** A list to pick from. The value is the picked ids, joined by commas. */
export abstract class ListFilterValueClass<List extends Pane> extends PaneFilterValueClass {
  private given: StoredValue = '';
  /** Until the whole list is there, what was given may be missing in it. */
  private isFilled = false;
  private readonly loads = latestOnly();

  constructor(protected readonly pane: List) {
    super();
  }

  getValue(): StoredValue {
    const picked = [this.pane.getSelected() ?? []].flat();
    if (!this.isFilled && !picked.length) return this.given;
    return picked.map((each) => (typeof each === 'string' ? each : each.id)).join();
  }

  setValue(value: StoredValue): void {
    this.given = value;
    this.pane.setSelected(splitIds(value));
  }

  protected override updateContent(element: Elements): void {
    this.pane.prepareContent(element);
    void this.load();
  }

  /** Returns the function that shows the list, once it has been read. */
  protected abstract read(): (() => unknown) | Promise<() => unknown>;

  private async load(): Promise<void> {
    const isNewest = this.loads.next();
    this.isFilled = false;
    this.pane.setLoading();
    try {
      const show = await this.read();
      if (isNewest()) await show();
      if (isNewest()) this.isFilled = true;
    } catch (failure) {
      showLostConnection('the values of a filter could not be read', failure);
    }
    // Ends the wait for the rows that are to be selected.
    if (isNewest()) this.pane.setLoading(false);
  }
}

export const splitIds = (value: StoredValue): string[] => (value ? String(value).split(',') : []);
