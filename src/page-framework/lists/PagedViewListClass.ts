import { kvclick } from '../dom/kvclick';
import { appendRows } from './appendRows';
import { FieldsItemStrategy } from './FieldsItemStrategy';
import type { FieldNames, ItemStrategy, ListItem } from './ItemStrategy';
import { sameId } from './sameId';

export interface PagedListOptions<Data, View> {
  /** The bound list to fill. */
  scopeList: View[];
  /** The number of rows in the first draw, and added by each `showMore`. */
  max?: number;
  fields?: FieldNames;
  itemStrategy?: ItemStrategy<Data, View>;
  /** `this` for the strategy's methods and `onAllShown`. Defaults to the list. */
  context?: object;
  /** Rows move with their items, because the user may be typing in one. Without this they are reused by position. */
  keepsRows?: boolean;
  onShowMoreDrawn?: (view: View[]) => void;
  onAllShown?: (isAllShown: boolean) => void;
}

const PAGE_SIZE = 100;

/** Shows a long list step by step. Rows are matched by position and changed in place. */
export class PagedViewListClass<Data extends ListItem = ListItem, View extends ListItem = Data> {
  protected readonly strategy: ItemStrategy<Data, View>;
  protected readonly fields: FieldNames;
  protected readonly context: object;
  private readonly max: number;
  private data: Data[] = [];
  private newItems: View[] = [];

  constructor(private readonly options: PagedListOptions<Data, View>) {
    this.max = options.max ?? PAGE_SIZE;
    this.fields = options.fields ?? [];
    this.strategy = (options.itemStrategy ?? FieldsItemStrategy) as ItemStrategy<Data, View>;
    this.context = options.context ?? this;
  }

  /** Keeps a reference to `list`, not a copy: after changing it in place, call `updateList`. */
  setData(list: Data[]): void {
    this.data = list;
    this.updateList();
  }

  updateList(): void {
    this.draw(0, this.max);
    this.reportAllShown();
  }

  showMore(): void {
    kvclick.imPrevent();
    const { length } = this.getViewList();
    this.draw(Math.max(0, length - 1), length + this.max);
    this.options.onShowMoreDrawn?.(this.getViewList());
    this.reportAllShown();
  }

  /** Merges changes into the data and its rows, by id. Changes for unknown ids are ignored. */
  updateData(changes: readonly Partial<Data>[]): void {
    if (Array.isArray(changes))
      this.merge(new Map(changes.filter(Boolean).map((change) => [String(change.id), change])));
    this.reportAllShown();
  }

  clear(): void {
    this.setData([]);
  }

  getData(): Data[] {
    return this.data;
  }

  getViewList(): View[] {
    return this.options.scopeList;
  }

  /** The rows that the last draw has appended. */
  getShowMoreItems(): View[] {
    return this.newItems;
  }

  protected merge(changes: ReadonlyMap<string, Partial<Data>>): void {
    const view = this.getViewList();
    for (const [index, item] of this.data.entries()) {
      const change = changes.get(String(item.id));
      if (!change) continue;
      this.strategy.updateDataItem?.call(this.context, item, change, this.fields);
      if (view[index]) this.strategy.updateItem?.call(this.context, view[index], item, this.fields);
    }
  }

  protected onDropped(_rows: readonly View[]): void {}

  private draw(from: number, to: number): void {
    const { data, strategy, context, fields } = this;
    const view = this.getViewList();
    if (this.options.keepsRows) this.arrangeRows();
    if (data.length < view.length) this.onDropped(view.splice(data.length));
    for (let index = from; index < view.length; index++) {
      const [row, item] = [view[index]!, data[index]!];
      const isShown = sameId(row.id, item.id) && strategy.isItemsEqual?.call(context, row, item, fields);
      if (!isShown) strategy.updateItem?.call(context, row, item, fields);
    }
    this.newItems = data
      .slice(view.length, Math.max(to, view.length))
      .map((item) => strategy.createItem?.call(context, item, fields))
      .filter((row): row is View => Boolean(row));
    appendRows(view, this.newItems);
  }

  private arrangeRows(): void {
    const { data, strategy, context, fields } = this;
    const view = this.getViewList();
    const rows = new Map(view.map((row) => [String(row.id), row]));
    const arranged = data
      .slice(0, view.length)
      .map((item) => rows.get(String(item.id)) ?? strategy.createItem?.call(context, item, fields))
      .filter((row): row is View => Boolean(row));
    if (arranged.every((row, index) => row === view[index])) return;
    const kept = new Set(arranged);
    this.onDropped(view.filter((row) => !kept.has(row)));
    view.splice(0, view.length, ...arranged);
  }

  private reportAllShown(): void {
    this.options.onAllShown?.call(this.context, this.getViewList().length === this.data.length);
  }
}
