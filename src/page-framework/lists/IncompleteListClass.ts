/*
 * Loads items through `getItems`, sorts and cuts them, and draws them with a count of those left
 * out. `updateItemList` is the way in for events, searches and callers; it refuses while updates
 * are disabled or the list is off screen. Its answer goes to `show`, which picks the rows, adds
 * placeholders and passes them through the optional `setViewData` to the paged list, which writes
 * into `scope.items`. Each request takes a token from `loads`, and an answer whose token is no
 * longer the newest is dropped.
 */
import { Broadcast } from '~/kernel/base/Broadcast';
import { makeLogger } from '~/kernel/base/makeLogger';
import { makeTimeLogger } from '~/kernel/base/makeTimeLogger';
import { trackTime } from '~/kernel/ports/trackTime';
import { Sorting } from '~/kernel/text/Sorting';
import { latestOnly } from '~/kernel/values/latestOnly';
import { type NounForms, pluralForm } from '~/i18n/pluralForm';
import { translate } from '~/i18n/translate';
import type { AnyEvent } from '~/vocabulary/eventTable';
import type { Elements } from '../dom/dom';
import { onTap } from '../dom/onTap';
import type { ScopeWatcher } from '../dom/ScopeWatcher';
import { watchScope } from '../dom/watchScope';
import { BaseListClass, type BaseListParams, type BaseListScope } from './BaseListClass';
import type { ListItem } from './ItemStrategy';
import { PagedViewListClass } from './PagedViewListClass';

type Callback<Item> = (items: Item[]) => void;

export interface IncompleteListParams<Item> extends BaseListParams {
  /** The prefix of its translation keys and of the class of its "see all" button. */
  name?: string;
  /** The most items to show. Without it, all items can be shown, in steps of `maxShow`. */
  max?: number;
  /**
   * The size of one step of "show more". Without it, all rows are drawn at once.
   */
  maxShow?: number;
  updateEvsList?: readonly AnyEvent[];
  getItems?: (callback: Callback<Item>) => void;
  sortFunc?: (items: Item[]) => unknown;
  sortField?: keyof Item & string;
  /** Sorts in ascending order. */
  sortAsRevert?: boolean;
  /**
   * May change the items before they are drawn, at once or later. Nothing is drawn until it calls
   * `done`.
   */
  setViewData?: (items: Item[], done: Callback<Item>) => void;
}

export interface IncompleteListScope<Row> extends BaseListScope<Row> {
  totalItems: string;
  isAllShown: boolean;
  showLoader: boolean;
  usedMaxValue: boolean;
}

const STATE_FAKE = 'fake';

const logger = makeLogger('incomplete-list');

/** Shows the first few items of a collection, and how many more there are. */
export class IncompleteListClass<
  Item extends ListItem = ListItem,
  Row extends ListItem = ListItem,
  Params extends IncompleteListParams<Item> = IncompleteListParams<Item>,
> extends BaseListClass<Item, Row, Params, IncompleteListScope<Row>> {
  /** The state of placeholder rows. */
  static readonly STATE_FAKE = STATE_FAKE;
  readonly STATE_FAKE = STATE_FAKE;

  /**
   * Set by `init()`, which runs inside the base constructor. An ordinary field could be reset to
   * undefined afterwards, and reloads would be refused.
   */
  declare private isUpdateAllowed: boolean;
  private isUpdateRequested = false;
  private isLoaded = false;
  private max = this.params.max;
  /** How many rows a reload keeps, so that the page below does not jump. */
  private keepCount = 0;
  private readonly loads = latestOnly();
  private readonly list: PagedViewListClass<Item, Row>;
  private seeAllButton?: Elements;
  private emptyTitle?: Elements;
  private itemsWatcher?: ScopeWatcher;

  constructor(params?: Params) {
    super(params);
    Object.assign(this.scope, {
      totalItems: '',
      isAllShown: true,
      showLoader: false,
      usedMaxValue: Boolean(this.params.max),
    });
    // Gives the search a reload that also sets the kept height anew. It is written into the params
    // object itself.
    this.params.updateList ??= () => this.updateItemList(true);
    this.list = new PagedViewListClass<Item, Row>({
      scopeList: this.scope.items,
      max: this.params.maxShow ?? Infinity,
      itemStrategy: {
        createItem: (item) => this.createScopeItem(item),
        isItemsEqual: (a, b) => this.isItemsEqual(a, b),
        updateItem: (row, item) => this.updateScopeItem(row, item),
      },
      onAllShown: (isAllShown) => void (this.scope.isAllShown = isAllShown),
      onShowMoreDrawn: () => void (this.scope.showLoader = false),
    });
  }

  override init(): void {
    const { updateEvsList } = this.params;
    if (updateEvsList?.length) Broadcast.on(updateEvsList, () => this.updateItemList());
    this.isUpdateAllowed = true;
    super.init();
  }

  override prepareContent(content: Elements): void {
    super.prepareContent(content);
    this.seeAllButton = content.find(`.open-${this.params.name}-page`);
    this.emptyTitle = content.find('.n-empty-list');
    onTap(content, `open-${this.params.name}-page`, () => this.onViewAllClick());
    onTap(content, 'do-show-more', () => this.list.showMore());
    this.showSeeAll();
    this.showEmptyTitle(this.scope.items.length);
    this.itemsWatcher?.destroy();
    this.itemsWatcher = watchScope('items', this.scope, () => this.showEmptyTitle(this.scope.items.length));
  }

  override destroy(): void {
    this.itemsWatcher?.destroy();
    super.destroy();
  }

  /** Supplied by subclasses or as a parameter. */
  getItems(callback: Callback<Item>): void {
    this.params.getItems?.(callback);
  }

  onViewAllClick(): void {}

  updateList(keepsCount?: boolean): void {
    this.updateItemList(keepsCount);
  }

  updateItemList(keepsCount?: boolean): void {
    // Noted before the checks, so that `enableUpdateList` can make up for a request refused here.
    this.isUpdateRequested = true;
    if (!this.isUpdateAllowed || !this.shown) return;
    const timer = makeTimeLogger('incomplete-list');
    const isNewest = this.loads.next();
    this.getItems((items) => {
      if (!isNewest()) return;
      // An answer that is not an array leaves the rows as they are; only the time is logged.
      if (Array.isArray(items)) {
        this.show(items, Boolean(keepsCount), isNewest);
        timer.portionTimer('shown');
      }
      timer.stopTimer();
      const details = `updateList in ${timer.getShortDetails()}`;
      logger.log(details, 'len:', items?.length);
      trackTime({ name: 'incomplete-list', time: timer.getNumberTotal(), length: items?.length, details });
    });
  }

  enableUpdateList(): void {
    this.isUpdateAllowed = true;
    if (this.isUpdateRequested) this.updateItemList();
  }

  disableUpdateList(): void {
    this.isUpdateAllowed = false;
  }

  setMax(max: number | undefined): void {
    this.max = max;
    this.showSeeAll();
    this.updateItemList();
  }

  getTotalItemsTitle(count: number): string {
    const { name } = this.params;
    const word = (form: string) => translate.getTranslate(`${name}.numbers.${form}`);
    const forms: NounForms = { nom: word('nom'), gen: word('gen'), plu: word('plu') };
    return (translate.getTranslate(`${name}.seeAllSub`) + pluralForm(count, forms)).replace('%d', String(count));
  }

  /** Drops the rows, and the answers that are still to come. */
  protected clearItems(): void {
    this.loads.drop();
    this.isLoaded = false;
    this.keepCount = 0;
    this.list.clear();
    this.showEmptyTitle(0);
  }

  private show(received: readonly Item[], keepsCount: boolean, isNewest: () => boolean): void {
    const { sortFunc, sortField, sortAsRevert, setViewData } = this.params;
    const total = received.length;
    // Both ways of sorting work in place, and the received array may belong to a store.
    const sorted = [...received];
    if (sortFunc) sortFunc(sorted);
    else if (sortField) Sorting(sorted, sortField, sortAsRevert);

    // A max of undefined or 0 takes all items.
    const items = sorted.slice(0, this.max || total);
    // Only a reload that asks for it sets a new height, from real rows and before the placeholders
    // are added.
    if (this.max && keepsCount) this.keepCount = items.length;
    // With three rows kept and one item received, the count runs over 1 and 2 and adds two
    // placeholders. If enough items came in, the loop does nothing.
    for (let count = total; count < this.keepCount; count++) {
      // The placeholder goes through `createScopeItem` here and again when the list makes its row,
      // so an override must accept its own result and copy `state`.
      items.push(this.createScopeItem({ state: STATE_FAKE } as unknown as Item) as unknown as Item);
    }

    const draw = (shown: Item[]) => {
      // Checked again, because `setViewData` may call back after a newer request has started.
      if (!isNewest()) return;
      this.isLoaded = true;
      this.list.setData(shown);
      // With a max this is what stays out of sight: 8 items and 3 rows give 5. Placeholders can
      // outnumber the items, hence the floor of 0. Without a max it is the full number of items.
      const hidden = this.max ? Math.max(0, total - this.scope.items.length) : total;
      this.scope.totalItems = this.getTotalItemsTitle(hidden);
      this.showEmptyTitle(hidden);
    };
    if (setViewData) setViewData(items, draw);
    else draw(items);
  }

  private showSeeAll(): void {
    this.seeAllButton?.toggleClass('tq-hide', !this.max);
  }

  /** The "empty" title stays hidden until the first load has finished. */
  private showEmptyTitle(count: number): void {
    this.emptyTitle?.toggleClass('tq-hide', !this.isLoaded || Boolean(this.max) || count > 0);
  }
}
