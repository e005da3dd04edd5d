/*
 * Shows data as pages of rows in a pane's scope and passes taps, long taps and redraws on to
 * listeners. `init` builds the paged list around `scope.items`, so the list writes the very array
 * that the scope exposes. `prepareContent` binds the events to the `.list` element and the "show
 * more" button. `setItems`, `updateList` and `updateData` call the `beforeUpdate` listeners before
 * the redraw, and the list reports back through `onAllShown`, which calls the `update` listeners.
 */
import { ListenersCollectionClass } from '~/kernel/base/ListenersCollectionClass';
import { BasePaneClass, type PaneOptions } from '../dom/BasePaneClass';
import { dom, type Elements } from '../dom/dom';
import { kvclick } from '../dom/kvclick';
import { onTap } from '../dom/onTap';
import { DefaultItemStrategy } from './DefaultItemStrategy';
import type { FieldNames, ItemStrategy, ListItem } from './ItemStrategy';
import { onEnter } from './search/onEnter';
import { onHeldOrRightClick } from './onHeldOrRightClick';
import { PagedViewListClass } from './PagedViewListClass';
import { sameId } from './sameId';

export interface ItemsListScope<View> {
  items: View[];
  isAllShown: boolean;
  showLoader: boolean;
  isHidden?: boolean;
}

/**
 * The row is undefined for a tap that hits no drawn row, such as one between the rows.
 */
export type RowListener<View> = (row: View | undefined, element: Elements) => unknown;

export interface ItemsListOptions<Data, View, Scope extends object = ItemsListScope<View>> extends PaneOptions<Scope> {
  itemStrategy?: ItemStrategy<Data, View>;
  fields?: FieldNames;
  max?: number;
  keepsRows?: boolean;
  /** `this` for the strategy's methods. Defaults to the widget. */
  context?: object;
  onItemClick?: RowListener<View>;
  onItemLongTap?: RowListener<View>;
  onShowMore?: (newRows: View[]) => unknown;
  onBeforeUpdate?: () => unknown;
  onUpdate?: () => unknown;
}

const PAGE_SIZE = 50;
/** Lets the spinner show before the rows are made. */
const SHOW_MORE_AFTER_MS = 10;

/** The list widget of the older pages: paged rows, taps on them, and "show more". */
export class ItemsListClass<
  Data extends ListItem = ListItem,
  View extends ListItem = Data,
  Scope extends ItemsListScope<View> = ItemsListScope<View>,
> extends BasePaneClass<Scope> {
  /**
   * `declare` emits no field, so a value that `init` sets during a base constructor is not wiped
   * afterwards.
   */
  declare protected list: PagedViewListClass<Data, View>;
  private readonly listeners = new ListenersCollectionClass({
    itemClick: true,
    itemLongTap: true,
    showMore: true,
    beforeUpdate: true,
    update: true,
  });

  override defineScope(): Scope {
    return { items: [] as View[], isAllShown: true, showLoader: false } as ItemsListScope<View> as Scope;
  }

  override init(options: ItemsListOptions<Data, View, Scope> = {}): void {
    super.init(options);
    const { fields = [], max = PAGE_SIZE, keepsRows } = options;
    this.list = new PagedViewListClass<Data, View>({
      ...{ fields, max, keepsRows },
      itemStrategy: (options.itemStrategy ?? DefaultItemStrategy) as ItemStrategy<Data, View>,
      scopeList: this.scope.items,
      context: options.context ?? this,
      // The end of a draw: the spinner stops here, whatever started the draw.
      onAllShown: (isAllShown) => {
        this.scope.isAllShown = isAllShown;
        this.scope.showLoader = false;
        this.listeners.callAll('update');
      },
    });
  }

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    if (!content?.length) return;
    // Taps are bound to the first `.list` only, while the "show more" button may stand anywhere in
    // the content.
    const list = content.find('.list').first();
    list.on('kvclick', (event) => {
      kvclick.imPrevent();
      const element = dom(event.target as HTMLElement);
      // A finger's tap that is cancelled doesn't give a text field the focus.
      if (!element.is('[type=text], textarea')) event.preventDefault();
      // A tap on a text field must keep propagating.
      if (!element.is('input, textarea')) event.stopPropagation();
      this.listeners.callAll('itemClick', [this.rowOf(element), element]);
    });
    onEnter(list, 'list-item', (row) => this.listeners.callAll('itemClick', [this.rowOf(row), row]));
    onHeldOrRightClick(list, (element) => this.listeners.callAll('itemLongTap', [this.rowOf(element), element]));
    onTap(content, 'show-more', () => {
      this.scope.showLoader = true;
      setTimeout(() => {
        this.list.showMore();
        // Wrapped in an array of arguments, so the listener receives all new rows as its one
        // parameter.
        this.listeners.callAll('showMore', [this.list.getShowMoreItems()]);
      }, SHOW_MORE_AFTER_MS);
    });
  }

  onItemClick(listener?: RowListener<View>): void {
    this.listeners.add('itemClick', listener);
  }

  onItemLongTap(listener?: RowListener<View>): void {
    this.listeners.add('itemLongTap', listener);
  }

  onShowMore(listener?: (newRows: View[]) => unknown): void {
    this.listeners.add('showMore', listener);
  }

  /** The listener is called after every draw. */
  onUpdate(listener?: () => unknown): void {
    this.listeners.add('update', listener);
  }

  onBeforeUpdate(listener?: () => unknown): void {
    this.listeners.add('beforeUpdate', listener);
  }

  updateList(): void {
    this.listeners.callAll('beforeUpdate');
    this.list.updateList();
  }

  /**
   * The listeners run while the old items are still in place.
   */
  setItems(items: Data[]): void {
    this.listeners.callAll('beforeUpdate');
    this.list.setData(items);
  }

  clear(): void {
    this.setItems([]);
  }

  getData(): Data[] {
    return this.list.getData();
  }

  /**
   * The changes are merged before `updateList` runs, so here, unlike in `setItems`, the
   * `beforeUpdate` listeners find the data already changed.
   */
  updateData(changes: readonly Partial<Data>[]): void {
    this.list.updateData(changes);
    this.updateList();
  }

  /**
   * Visits the rows drawn so far; `walkInItems` also reaches the items that wait behind "show
   * more".
   */
  walkInScopeItems(visit: (row: View) => void): void {
    for (const row of this.scope.items) visit(row);
  }

  walkInItems(visit: (item: Data) => void): void {
    for (const item of this.getData()) visit(item);
  }

  walkInSomeScopeItems(test: (row: View) => boolean, visit: (row: View) => void): void {
    this.walkInScopeItems((row) => {
      if (test(row)) visit(row);
    });
  }

  /**
   * Searches the drawn rows only. Ids compare loosely, because `rowOf` passes the string from
   * `data-id`, which may stand for a number.
   */
  getScopeItem(id: unknown): View | undefined {
    return this.scope.items.find((row) => sameId(row.id, id));
  }

  getScopeItemByPos(index: number): View | undefined {
    return this.scope.items[index];
  }

  /**
   * Counts the data, so it can exceed the rows on the page: 120 items with a page size of 50 start
   * with 50 rows but count as 120.
   */
  count(): number {
    return this.getData().length;
  }

  isHidden(): boolean {
    return Boolean(this.scope.isHidden);
  }

  /**
   * Finds the row by the `data-id` of the nearest `.list-item`, so the markup has to write the
   * row's id there.
   */
  protected rowOf(element: Elements): View | undefined {
    const row = element.closest('.list-item');
    return row.length ? this.getScopeItem(row.attr('data-id')) : undefined;
  }
}
