import { Broadcast } from '~/kernel/base/Broadcast';
import { followEvents, onlyIf } from '~/kernel/base/followEvents';
import { makeLogger } from '~/kernel/base/makeLogger';
import { makeTimeLogger } from '~/kernel/base/makeTimeLogger';
import type { Release } from '~/kernel/base/Release';
import { whileShown } from '~/kernel/base/whileShown';
import { trackTime } from '~/kernel/ports/trackTime';
import { latestOnly } from '~/kernel/values/latestOnly';
import { logFailure } from '~/server/rest/failures/logFailure';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import { ApplicationState } from '~/access/ApplicationState';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import type { Elements } from '../dom/dom';
import type { ScopeWatcher } from '../dom/ScopeWatcher';
import { watchScope } from '../dom/watchScope';
import { joinItems } from '../lists/joinItems';
import { ListWithPanelClass, type ListWithPanelClasses } from '../lists/panel/ListWithPanelClass';
import { SearcherClass } from '../lists/search/SearcherClass';
import { arrangeItems } from './arrangeItems';
import { awaitRights } from './awaitRights';
import { followRestoreMode } from './followRestoreMode';
import type { ListTabParams, TabRow } from './ListTabParams';
import type { ListedTypes } from './listedTypes';
import { readChildren } from './readChildren';
import { readPlace } from './readPlace';
import type { TreeItem } from './TreeItem';

/** This CSS class shows the template "project/load-failure" and hides the elements after it. */
const FAILED = 'has-load-failed';

/** Loads, searches and shows the rows of a tab. Its subclass `ProjectListTabClass` adds the actions on rows. */
export abstract class ListTabClass<
  Item extends TreeItem,
  Row extends TabRow,
  Params extends ListTabParams<Item, Row>,
  Scope extends object,
> {
  shown = false;
  protected params = {} as Params;
  protected scope = {} as Scope;
  protected content?: Elements;
  protected readonly list: ListWithPanelClass<Item, Row>;
  protected searcher?: SearcherClass;
  private readonly name = `tb:${this.constructor.name || 'none'}`;
  protected readonly logger = makeLogger(this.name);
  private readonly loads = latestOnly();
  private loadId?: string | null;
  private watcher?: ScopeWatcher;
  private readonly subscriptions = whileShown(() => {
    const backOnline = onlyIf(OnlineCheckEvents.online, () => Boolean(this.content?.hasClass(FAILED)));
    return [followEvents([backOnline], () => this.reloadList()), ...this.subscribe()];
  });

  constructor(classes?: ListWithPanelClasses<Item, Row>) {
    this.list = new ListWithPanelClass(classes);
  }

  init(given: Params = {} as Params): void {
    const params = (this.params = this.defineParams(given));
    if (params.search) this.searcher = this.makeSearcher();
    this.list.init({
      isEnabled: params.isListEnabled !== false,
      isPanelEnabled: params.controlPanel !== false,
      max: params.listMax,
      onUpdate: params.onAllShown,
      listContext: params.listContext ?? this,
      /* oxlint-disable typescript/unbound-method -- The list calls them on its context. */
      itemStrategy: {
        createItem: this.createScopeItem,
        isItemsEqual: this.isItemsEqual,
        updateItem: this.updateScopeItem,
      },
      /* oxlint-enable typescript/unbound-method */
      onItemClick: (row, element) => row && this.onRowTap(row, element),
      onItemLongTap: (row, element) =>
        row?.id && row.canLongTap !== false && params.onItemChoose?.(row.id, row, element),
      onRequestRestore: params.onRequestRestore,
      onRequestErase: params.onRequestErase,
    });
    this.defineScope();
    this.defineTab();
    followRestoreMode(this.list, params);
    Broadcast.on(CalverinEvents.onLogout, () => this.forgetUser());
  }

  prepareContent(content: Elements): Elements {
    this.content = content;
    this.watcher?.destroy();
    this.watcher = watchScope(content, this.scope);
    this.list.prepareContent(content.find('.items-list'));
    this.searcher?.prepareContent(content);
    return content;
  }

  onShow(): void {
    this.shown = true;
    this.subscriptions.onShow();
    this.onRouteChanged();
  }

  onHide(): void {
    this.shown = false;
    this.subscriptions.onHide();
    this.content?.removeClass(FAILED);
    this.list.cleanSaved();
  }

  onRouteChanged(): void {
    // Also without a search text: the searcher must know in which folder the next text is typed.
    this.searcher?.onRouteChanged();
    this.list.cleanSaved();
  }

  updateList(): Promise<void> {
    return this.loadItems(this.getProjectToLoadId());
  }

  reloadList(id = this.loadId, withStart?: boolean): Promise<void> {
    return this.loadItems(id, withStart);
  }

  /** Never rejects. If loads overlap, only the newest calls back. */
  async loadItems(id?: string | null, withStart = true): Promise<void> {
    this.loadId = id;
    await awaitRights();
    if (!this.shown) return;
    const isNewest = this.loads.next();
    const types = this.params.loadsItself ? undefined : this.params.types;
    const timer = makeTimeLogger(this.name);
    let parent: TreeItem | undefined;
    try {
      if (types && withStart) {
        this.content?.removeClass(FAILED);
        this.onLoadStart();
      }
      parent = id ? await this.getParentItem(id) : undefined;
      const items = types ? await this.readItems(types, parent, !id) : [];
      if (!isNewest()) return;
      this.content?.removeClass(FAILED);
      this.params.onLoaded?.(parent, items);
      if (!types) return;
      this.logger.log('getProjectsByAncestry in ', timer.getNumberTotal());
      trackTime({ name: this.name, time: timer.getNumberTotal(), details: 'getProjectsByAncestry' });
      this.onLoadEnd();
    } catch (failure) {
      if (!isNewest()) return logFailure(`an outdated load of ${this.name} failed`, failure);
      showLostConnection(`${this.name} could not be loaded`, failure);
      this.onLoadEnd();
      this.content?.addClass(FAILED);
      // `onLoaded` without a parent would tell the page that the parent has been deleted.
      if (id && !parent) this.updateScopeItems([]);
      else this.params.onLoaded?.(parent, []);
    }
  }

  updateScopeItems(items: Item[]): void {
    this.list.setItems(items);
    this.updateEmptyTitle();
    this.params.onScopeItemsUpdated?.();
  }

  updateEmptyTitle(): void {
    if (!this.shown || !this.list.isEnabled()) return;
    this.content?.find('.n-empty-list').toggleClass('tq-hide', this.list.count() > 0);
  }

  joinPriorityItems(rows: Row[], items: readonly Item[]): boolean {
    return joinItems(items, rows, {
      createItem: (item) => this.createScopeItem(item),
      isItemsEqual: (item, row) => this.isItemsEqual(row, item),
      updateItem: (row, item) => this.updateScopeItem(row, item),
    });
  }

  getList = () => this.list.getList();
  getListPanel = () => this.list.getListPanel();
  getItems = (): Item[] => this.list.getItems();
  getSelectedItems = (): Row[] => this.list.getSelectedItems();
  updateSelectionStatus = (): void => this.list.updateSelectionStatus();
  getSearchValue = (): string => this.searcher?.getSearchValue() ?? '';
  resetSearch = (): void => this.searcher?.resetSearch();
  getLoadId = () => this.loadId;
  setLoadId = (id?: string | null): void => void (this.loadId = id);
  getUploadDirective = (): Params['uploadDirective'] => this.params.uploadDirective;

  showRestoreBtn = (): void => this.list.showRestoreOption();
  hideRestoreBtn = (): void => this.list.hideRestoreOption();
  enableRestoreBtn = (): void => this.list.enableRestoreOption();
  disableRestoreBtn = (): void => this.list.disableRestoreOption();
  enableSelectAll = (): void => this.list.enableSelectAllOption();
  disableSelectAll = (): void => this.list.disableSelectAllOption();

  defineParams(params: Params): Params {
    return params;
  }

  /** Fills `scope`, whose fields the tab's element shows. */
  defineScope(): void {}

  /** Runs once, at `init`. Events are followed in `subscribe`. */
  defineTab(): void {}

  createScopeItem(item: Item): Row {
    return { id: item.id } as Row;
  }

  isItemsEqual(row: Row | Item, item: Item | Row): boolean {
    return row.id === item.id;
  }

  /** Rows are reused for other items, so an override must copy the id too. */
  updateScopeItem(row: Row, item: Item): void {
    row.id = item.id;
  }

  getProjectToLoadId(): string | null | undefined {
    return ApplicationState.getCurrentProjectId();
  }

  getParentItem(id: string): Promise<TreeItem | undefined> {
    return readPlace(id);
  }

  onLoadStart(): void {}

  onLoadEnd(): void {}

  onSearchStart(): void {}

  onSearchDone(): void {
    void this.updateList();
  }

  onSearchReset(): void {
    void this.updateList();
  }

  onSearchClear(): void {
    void this.updateList();
  }

  /** Returns the rows' items in their order. `isTop` asks for the topmost projects. */
  protected async readItems(types: ListedTypes, parent: TreeItem | undefined, isTop: boolean): Promise<Item[]> {
    const children = (await readChildren(types, parent, isTop)) as Item[];
    return arrangeItems(children, this.getSearchValue(), this.params);
  }

  /** Runs at each `onShow`. What it returns is released when the tab is hidden or the user logs out. */
  protected subscribe(): Release[] {
    return [];
  }

  /** The page outlives the session, and the next user must not see these rows. */
  protected forgetUser(): void {
    this.loads.drop();
    this.updateScopeItems([]);
    this.onLoadStart();
  }

  protected abstract onRowTap(row: Row, element: Elements): void;

  private makeSearcher(): SearcherClass {
    return new SearcherClass({
      getCurrentParentId: this.params.getCurrentParentId,
      searchParams: {
        onStart: () => this.onSearchStart(),
        onClear: () => this.onSearchClear(),
        onDone: () => this.onSearchDone(),
        onReset: () => this.onSearchReset(),
      },
    });
  }
}
