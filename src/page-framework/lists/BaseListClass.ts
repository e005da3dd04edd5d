/*
 * Connects markup with a scope of rows and turns taps into calls that subclasses override.
 * `prepareContent` binds the watcher, the tap and Enter handlers and the searcher to an element;
 * `onShow` and `onHide` then mark the time on screen. A tap goes through `onTap`, which finds the
 * container and its mode and passes it to the mode switch, `onItemClick` or `onContentClick`. Data
 * takes the other way: `updateScopeItems` joins items into rows, using the methods for creating,
 * comparing and updating a row.
 */
import type { Elements } from '../dom/dom';
import { dom } from '../dom/dom';
import { kvclick } from '../dom/kvclick';
import type { ScopeWatcher } from '../dom/ScopeWatcher';
import { watchScope } from '../dom/watchScope';
import type { ListItem } from './ItemStrategy';
import { joinItems } from './joinItems';
import { onEnter } from './search/onEnter';
import { sameId } from './sameId';
import { SearcherClass } from './search/SearcherClass';
import { CONST_MODE_EDIT, CONST_MODE_VIEW, setListMode } from './panel/setListMode';

export interface BaseListParams {
  /** Adds a search field to the list. */
  search?: boolean;
  updateList?: (isSearch?: boolean) => unknown;
}

export interface BaseListScope<Row> {
  items: Row[];
}

const CONTAINER = '.def-list-container';

/**
 * A list inside an older page: rows, taps on them, view and delete modes, and a search. The constructor calls `init()`
 * before a subclass's field initialisers run, so subclasses `declare` the fields that they set there.
 */
export class BaseListClass<
  Item extends ListItem = ListItem,
  Row extends ListItem = ListItem,
  Params extends BaseListParams = BaseListParams,
  Scope extends BaseListScope<Row> = BaseListScope<Row>,
> {
  readonly CONST_MODE_VIEW = CONST_MODE_VIEW;
  readonly CONST_MODE_EDIT = CONST_MODE_EDIT;
  protected params: Params;
  protected scope = { items: [] as Row[] } as BaseListScope<Row> as Scope;
  protected shown = false;
  protected content?: Elements;
  protected searcher?: SearcherClass;
  private watcher?: ScopeWatcher;

  constructor(params: Params = {} as Params) {
    this.params = params;
    this.init();
  }

  init(): void {
    if (!this.params.search) return;
    // Looks up `updateList` only when the search reports, so a subclass may still fill it in after
    // `init()` has run.
    const reload = () => void this.params.updateList?.(true);
    this.searcher = new SearcherClass({ searchParams: { onClear: reload, onDone: reload, onReset: reload } });
  }

  prepareContent(content: Elements): void {
    this.content = content;
    // A second call would otherwise leave the earlier watcher running beside the new one.
    this.watcher?.destroy();
    this.watcher = watchScope(content, this.scope);
    content.on('kvclick', (event) => {
      const element = dom(event.target as HTMLElement);
      // The tap is reported first in any case. One that nothing handled, or that landed in an
      // input or textarea, keeps its default action, so that a field can take the focus.
      if (!this.onTap(element) || element.is('input, textarea')) return;
      kvclick.imPrevent();
      event.preventDefault();
    });
    onEnter(content, 'def-item', (row) => void this.onTap(row));
    this.searcher?.prepareContent(content);
  }

  onShow(): void {
    this.searcher?.onRouteChanged();
    this.shown = true;
    // Each visit starts in view mode, so a delete mode left on earlier cannot catch the next tap.
    this.content?.find(CONTAINER).each((_, container) => setListMode(dom(container), CONST_MODE_VIEW));
  }

  onHide(): void {
    this.shown = false;
  }

  onItemClick(_id: string | undefined, _listId: string | undefined, _mode: number, _element: Elements): void {}

  /** Called for a tap outside the rows. Returns true if it handled the tap. */
  onContentClick(_element: Elements): boolean {
    return false;
  }

  isItemsEqual(a: ListItem, b: ListItem): boolean {
    return sameId(a.id, b.id);
  }

  /**
   * Copies the id alone; subclasses add the fields that their markup shows.
   */
  createScopeItem(item: Item): Row {
    return { id: item.id } as Row;
  }

  /** Rows are reused for other items. */
  updateScopeItem(row: Row, item: Item): void {
    Object.assign(row, this.createScopeItem(item));
  }

  /**
   * The arrow functions call through `this`, so a subclass changes the result by overriding one of
   * the three methods.
   */
  updateScopeItems(items: readonly Item[], rows: Row[]): boolean {
    return joinItems(items, rows, {
      createItem: (item) => this.createScopeItem(item),
      isItemsEqual: (a, b) => this.isItemsEqual(a, b),
      updateItem: (row, item) => this.updateScopeItem(row, item),
    });
  }

  getParams(): Params {
    return this.params;
  }

  onRouteChanged(): void {
    this.searcher?.onRouteChanged();
  }

  getSearchValue(): string {
    return this.searcher?.getSearchValue() ?? '';
  }

  destroy(): void {
    this.watcher?.destroy();
    this.watcher = undefined;
    this.content = undefined;
    this.scope = { items: [] as Row[] } as BaseListScope<Row> as Scope;
    this.params = {} as Params;
  }

  private onTap(element: Elements): boolean {
    const container = element.closest(CONTAINER);
    // A missing or non-numeric `data-mode` gives NaN, which falls back to view mode.
    const mode = Number(container.attr('data-mode')) || CONST_MODE_VIEW;
    if (element.closest('.n-top-content').length) {
      // Other taps in the top area count as unhandled and never reach the row code.
      if (!element.closest('.def-list-btn-mode').length) return false;
      setListMode(container, mode === CONST_MODE_EDIT ? CONST_MODE_VIEW : CONST_MODE_EDIT);
      return true;
    }
    const row = element.closest('.def-item');
    if (!row.length) return this.onContentClick(element);
    this.onItemClick(row.attr('data-id'), container.attr('data-id'), mode, element);
    return true;
  }
}
