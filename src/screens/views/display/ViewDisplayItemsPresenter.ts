import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import type { ServiceIdentifier } from 'inversify';
import { followEvents } from '~/kernel/base/followEvents';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { whileShown } from '~/kernel/base/whileShown';
import { lazyInject } from '~/kernel/injection/lazyInject';
import { useInject } from '~/kernel/injection/useInject';
import { latestOnly } from '~/kernel/values/latestOnly';
import { logFailure } from '~/server/rest/logFailure';
import { tryAction } from '~/server/rest/tryAction';
import { CurrentUser } from '~/server/session/CurrentUser';
import { type HookFunction, hookEvaluator } from '~/data/hooks/HookEvaluator';
import type { QueryService } from '~/data/rest/QueryService';
import { ApplicationDiType } from '~/data/start/ApplicationDiType';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { AvatarImageSize } from '~/entities/user/AvatarImageSize';
import { UserUtils } from '~/entities/user/UserUtils';
import type { View } from '~/entities/view/View';
import { type HotKeys, hotKeys } from '~/page-framework/core/hotKeys';
import { type Page, type PagedList, pagedList } from '~/components/view-models/pagedList';
import type { MountedDialog } from '~/components/root/mountInBody';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import type { ObjectType } from '~/vocabulary/ObjectType';
import type { IdMap } from '~/vocabulary/payloads';
import { addDialogPresenterByType, type AddItemDialog } from './addDialogPresenterByType';
import { eventsByType } from './eventsByType';
import { findDeletable } from './findDeletable';
import { type ItemDialog, itemDialogPresenterByType } from './itemDialogPresenterByType';
import { openItems } from './openItems';
import { removeByType } from './removeByType';
import type { RenderItem, ViewItem } from './ViewItem';
import { ViewMode } from './ViewMode';
import { type ViewFilterEntry, ViewUtils } from './ViewUtils';

export interface ShowViewOptions {
  view: View;
  mode?: ViewMode;
  multiple?: boolean;
  disabled?: boolean;
  /** Each item gets a button that removes it. */
  removable?: boolean;
  /** Items, or what a form has stored of them. */
  selectedItems?: readonly ViewItem[];
  /** Offers a bar of actions while items are being selected. */
  canShowActions?: boolean;
  /** The element that scrolls; the container if it is left out. */
  scrollableTarget?: HTMLElement | null;
  /** The display acts on keys while nothing is open over it. */
  hasHotKeys?: boolean;
  /** Receives the whole selection. */
  onSelect?: (items: readonly ViewItem[]) => void;
  /** Replaces the title of the screen, or restores it. */
  setTitle?: (title?: string) => void;
  /** Replaces the deletion of the item. */
  onRemoveItem?: (id: string) => void;
  /** Replaces the item's dialog. */
  onClickItem?: (id: string) => void;
  onClickReport?: (items: { ids: string[] }) => void;
}

const PAGE_SIZE = 12;

const toParameter = (value: unknown) => encodeURIComponent(JSON.stringify(value));
const toIds = (items: readonly ViewItem[]): string[] => items.map(({ id }) => id);

function makeMap(view: View): HookFunction {
  try {
    return view.hook();
  } catch (failure) {
    logFailure(`the function of the view "${view.title}" is no valid script`, failure);
    return () => undefined;
  }
}

function followItems(
  type: ObjectType | undefined,
  refresh: () => Promise<void>,
  forget: (ids: Readonly<IdMap>) => void,
): Release[] {
  const events = type && eventsByType[type];
  if (!events) return [];
  return [
    // A browser is not told what it has missed.
    followEvents([...Object.values(events), WebsocketEvents.onSocketOpen], refresh),
    onEvents(events.onRemove, forget),
  ];
}

/**
 * Shows the items of a view in an element of another screen: reads them page by page, follows their changes, and opens, creates,
 * selects and removes them. Each kind of display extends it with `render` and `toRenderItem`.
 */
export abstract class ViewDisplayItemsPresenter<Shown extends RenderItem = RenderItem> {
  view?: View;
  filters: readonly ViewFilterEntry[] = [];
  selectedItems: readonly ViewItem[] = [];
  focusedId?: string;
  disabled = false;
  /** A click selects an item instead of opening it. */
  selectable = false;
  isCheckedSelectAll = false;
  /** False while a filter that the view requires has no value: the display then stays empty. */
  isFilterSelected = true;
  declare readonly queryService: QueryService;
  protected options?: Omit<ShowViewOptions, 'view'>;
  protected container?: HTMLElement;
  protected list?: PagedList<ViewItem>;
  private map?: HookFunction;
  /** Makes the rows again only for items that have changed: each call runs a script. */
  private rendered = new Map<string, Shown>();
  private user?: object | null;
  /** Ranges are selected from here. */
  protected lastSelectedId?: string;
  private hasKeys = true;
  private erase?: Release;
  private itemDialog?: ItemDialog;
  private addDialog?: AddItemDialog;
  private actionDialog?: MountedDialog;
  private readonly showings = latestOnly();
  private readonly showing = whileShown(() => [
    ...followItems(
      this.view?.query?.type,
      () => this.refreshItems(),
      (ids) => this.forget(ids),
    ),
    ...(this.options?.hasHotKeys ? [hotKeys(this.container!, this.getActiveHotKeys())] : []),
    () => this.end(),
  ]);

  constructor() {
    makeObservable<this, 'options' | 'list' | 'itemDialog' | 'addDialog' | 'begin' | 'end' | 'select' | 'forget'>(
      this,
      {
        view: observableRef,
        filters: observableRef,
        selectedItems: observableRef,
        focusedId: observable,
        disabled: observable,
        selectable: observable,
        isCheckedSelectAll: observable,
        isFilterSelected: observable,
        options: observableRef,
        list: observableRef,
        itemDialog: observableRef,
        addDialog: observableRef,
        items: computed,
        renderItems: computed,
        selectedIds: computed,
        hasSelection: computed,
        setDisabled: action,
        setSelectable: action,
        setIsFilterSelected: action,
        setFocusedId: action,
        onClickSelectAll: action,
        onClickItem: action,
        setSelectedInterval: action,
        begin: action,
        end: action,
        select: action,
        forget: action,
      },
    );
  }

  /** Draws the display into the container. Import what draws it here: the presenters load before anybody opens a view. */
  protected abstract render(container: HTMLElement): Release | Promise<Release>;

  get items(): readonly ViewItem[] {
    return this.list?.items ?? [];
  }

  /** An item that the view's function cannot handle gets an empty row, so that it can be seen when it is selected. */
  get renderItems(): readonly Shown[] {
    const former = this.rendered;
    this.rendered = new Map();
    return this.items.map((item) => {
      const key = JSON.stringify(item);
      const row = former.get(key) ?? this.toRow(item);
      this.rendered.set(key, row);
      return row;
    });
  }

  get selectedIds(): ReadonlySet<string> {
    return new Set(toIds(this.selectedItems));
  }

  get hasSelection(): boolean {
    return this.selectedIds.size > 0;
  }

  /** Applies the view's function to the item. May throw. */
  toRenderItem(item: ViewItem): Shown {
    return Object.assign({ id: item.id }, this.map?.(item)) as Shown;
  }

  /** The first page is being read. */
  get isLoading(): boolean {
    return this.list?.isLoading ?? true;
  }

  get hasFailed(): boolean {
    return Boolean(this.list?.hasFailed);
  }

  hasMore = (): boolean => Boolean(this.list?.hasNext);

  /** The user waits for the dialog of an item. */
  get isOpeningDialog(): boolean {
    return Boolean(this.itemDialog?.isOpening || this.addDialog?.isOpening);
  }

  get mode(): ViewMode {
    return this.options?.mode ?? ViewMode.NOT_SELECTABLE;
  }

  get multiple(): boolean {
    return Boolean(this.options?.multiple);
  }

  get removable(): boolean {
    return Boolean(this.options?.removable);
  }

  get showActions(): boolean {
    return Boolean(this.options?.canShowActions) && this.selectable;
  }

  get isContextMenuDisabled(): boolean {
    return Boolean(this.options?.selectedItems || this.options?.removable);
  }

  get scrollableTarget(): HTMLElement | undefined {
    return this.options?.scrollableTarget ?? this.container;
  }

  /** Resolves when the first page is shown or has failed, which the display tells the user. Never rejects. */
  async showView(
    container: HTMLElement,
    { view, ...options }: ShowViewOptions,
    filters: readonly ViewFilterEntry[] = [],
  ): Promise<void> {
    this.clearView();
    const isCurrent = this.showings.next();
    this.begin(container, view, options, filters);
    try {
      await Promise.all([awaitStartContexts(), hookEvaluator.start()]);
      if (!isCurrent()) return;
      this.map = makeMap(view);
      await Promise.all([this.draw(container, isCurrent), this.loadItems()]);
    } catch (failure) {
      logFailure('a view could not be shown', failure);
    }
    const linked = openItems.getLinked(view.id);
    if (linked && isCurrent()) this.openItemDialog(linked);
  }

  /** Reads the view again with other filters. */
  async updateView(filters: readonly ViewFilterEntry[]): Promise<void> {
    runInAction(() => (this.filters = filters));
    if (this.map) await this.loadItems();
  }

  /** Removes what was drawn and closes the open dialogs. The host may show another view afterwards. */
  clearView(): void {
    this.showings.drop();
    this.showing.onHide();
  }

  /** Reads the next page. */
  requestItems = async (): Promise<void> => this.list?.showMore();

  /** After a failure. */
  reloadItems = (): Promise<void> => this.loadItems();

  setDisabled(isDisabled: boolean): void {
    this.disabled = isDisabled;
  }

  setSelectable(isSelectable: boolean): void {
    this.selectable = isSelectable;
  }

  /** Takes effect with the next `showView` or `updateView`. */
  setIsFilterSelected(isSelected: boolean): void {
    this.isFilterSelected = isSelected;
  }

  /** For a part of the screen that needs the keys while it has the focus. Dialogs need no such call. */
  setDisabledHotKeyMethods(isDisabled: boolean): void {
    this.hasKeys = !isDisabled;
  }

  setFocusedId(id: string | undefined): void {
    this.focusedId = id;
  }

  onClickItem(id: string): void {
    if (this.selectable) this.changeSelectedItems(id);
    else if (this.options?.onClickItem) this.options.onClickItem(id);
    else this.openItemDialog(id);
  }

  openItemDialog(id: string): void {
    const { view } = this;
    const type = view?.query?.type;
    const key = type && itemDialogPresenterByType[type];
    if (!view || !key || openItems.has(id)) return;
    const dialog = useInject(key);
    runInAction(() => (this.itemDialog = dialog));
    openItems.add({ id, viewId: view.id });
    void dialog.showModal({ id, onClose: () => openItems.remove(id) });
  }

  /** Opens the dialog for a new item, which begins with the given values and with those of the filters. */
  onAddItem(initData: object = {}): void {
    const { forCreate } = this.view ?? {};
    const key = forCreate?.type && addDialogPresenterByType[forCreate.type];
    if (!forCreate || !key) return;
    const dialog = useInject(key);
    runInAction(() => (this.addDialog = dialog));
    void dialog.showModal({
      data: forCreate,
      initData: { ...initData, ...ViewUtils.toFilterParam(this.filters) },
      onCreate: (item) => this.onCreate(item),
    });
  }

  /** Leaves a mode for which the display has replaced the title. */
  onClickBack(): void {}

  onClickReport = (id: string): void => this.options?.onClickReport?.({ ids: [id] });

  onRemoveItem = (id: string): unknown => {
    if (this.options?.onRemoveItem) return this.options.onRemoveItem(id);
    return tryAction(() => removeByType(this.view?.query?.type, [id]));
  };

  canDelete = async ({ id }: { id: string }): Promise<boolean> => {
    try {
      return (await findDeletable(this.view?.query?.type, [id])).length > 0;
    } catch (failure) {
      logFailure('an item of a view could not be read', failure);
      return false;
    }
  };

  /** Selects all loaded items, or none. */
  onClickSelectAll = (): void => {
    this.isCheckedSelectAll = !this.isCheckedSelectAll;
    this.selectedItems = this.isCheckedSelectAll ? this.items : [];
    if (!this.isCheckedSelectAll) this.endSelecting();
  };

  /** Adds the items between the one that was selected last and this one. */
  setSelectedInterval(id: string): void {
    const ends = [this.lastSelectedId, id].map((end) => this.items.findIndex((item) => item.id === end));
    if (ends.includes(-1)) return;
    const { selectedIds } = this;
    const range = this.items.slice(Math.min(...ends), Math.max(...ends) + 1);
    this.lastSelectedId = id;
    this.select([...this.selectedItems, ...range.filter((item) => !selectedIds.has(item.id))]);
  }

  showActionDialog = async (): Promise<void> => {
    const { view } = this;
    const { drawActionDialog } = await import('./drawActionDialog');
    if (!view || view !== this.view || this.actionDialog) return;
    this.actionDialog = drawActionDialog(this);
  };

  closeActionDialog = (): void => {
    this.actionDialog?.remove();
    this.actionDialog = undefined;
  };

  generateReportBySelectedItems = (): void => {
    if (!this.selectedItems.length) return;
    this.closeActionDialog();
    this.options?.onClickReport?.({ ids: toIds(this.selectedItems) });
  };

  /** Leaves out the items that may not be deleted. */
  deleteSelectedItems = async (): Promise<void> => {
    const type = this.view?.query?.type;
    const ids = toIds(this.selectedItems);
    if (!ids.length) return;
    this.closeActionDialog();
    await tryAction(async () => {
      const deletable = await findDeletable(type, ids);
      if (deletable.length) await removeByType(type, deletable);
    });
  };

  /** An entry for each key. Those of a subclass come in addition. */
  protected getHotKeys(): HotKeys {
    const whileSelecting = (act: () => unknown) => () => {
      if (!this.selectedItems.length) return false;
      return void act();
    };
    return {
      ArrowDown: whileSelecting(() => this.moveFocus(1)),
      ArrowUp: whileSelecting(() => this.moveFocus(-1)),
      'Ctrl+KeyK': whileSelecting(this.showActionDialog),
    };
  }

  /** Reads the first page: at the start, and after a change of the filters. */
  protected loadItems(): Promise<void> {
    if (this.list) return this.list.restart();
    const { offset = 0, limit = PAGE_SIZE } = this.view?.query?.pagination ?? {};
    const list = pagedList<ViewItem>({
      read: (page) => this.getByViewId({ ...page, offset: offset + page.offset }, this.filters),
      pageSize: limit,
      onLoaded: () => (this.isCheckedSelectAll = false),
    });
    runInAction(() => (this.list = list));
    list.open();
    // Both calls together make one request.
    return list.restart();
  }

  /** Reads all that is shown again, since items have changed. */
  protected async refreshItems(): Promise<void> {
    await this.list?.refresh();
  }

  /** A page of the view's items as the server returns them. */
  protected async getByViewId(page: Page, filters: readonly ViewFilterEntry[]): Promise<readonly ViewItem[]> {
    if (!this.view || !this.isFilterSelected) return [];
    const answer = await this.queryService.getByViewId(this.view.id, {
      ...page,
      filters: filters.length ? toParameter(ViewUtils.toFilterParam(filters)) : undefined,
      currentUser: toParameter(this.user),
    });
    return answer as readonly ViewItem[];
  }

  /** The list then grows by the new item, wherever the server places it. */
  protected onCreate(_item: { id: string }): void {
    if (this.list) this.list.pageSize = Math.max(this.list.pageSize, this.items.length + 1);
  }

  protected changeSelectedItems(id: string): void {
    const item = this.items.find((each) => each.id === id);
    if (!item) return;
    const others = this.selectedItems.filter((each) => each.id !== id);
    const isAdded = others.length === this.selectedItems.length;
    if (isAdded) this.lastSelectedId = id;
    else this.isCheckedSelectAll = false;
    if (!this.multiple) this.select(isAdded ? [item] : []);
    else this.select(isAdded ? [...others, item] : others);
  }

  /** A user's record has only a path of his photo. */
  protected toUserFullAvatarPath<User extends { avatar?: string | null }>(user: User): User {
    const { avatar } = user;
    const isPath = avatar && !/^(?:https?:)?\/\//.test(avatar);
    return { ...user, avatar: isPath ? UserUtils.getFullAvatarPath(avatar, AvatarImageSize.Small) : avatar };
  }

  private toRow(item: ViewItem): Shown {
    try {
      return this.toRenderItem(item);
    } catch (failure) {
      logFailure('an item of a view cannot be displayed', failure);
      return { id: item.id } as Shown;
    }
  }

  private async draw(container: HTMLElement, isCurrent: () => boolean): Promise<void> {
    const erase = await this.render(container);
    if (isCurrent()) this.erase = erase;
    else erase();
  }

  private moveFocus(step: number): void {
    const index = this.items.findIndex(({ id }) => id === this.focusedId);
    const next = index < 0 ? 0 : Math.min(Math.max(index + step, 0), this.items.length - 1);
    this.setFocusedId(this.items[next]?.id);
  }

  private select(items: readonly ViewItem[]): void {
    this.selectedItems = items;
    if (!items.length) this.endSelecting();
    this.options?.onSelect?.(items);
  }

  private endSelecting(): void {
    this.lastSelectedId = undefined;
    if (this.mode === ViewMode.SWITCHABLE) this.selectable = false;
  }

  /** Nobody could take a deleted item out of the selection, since it has no row. */
  private forget(ids: Readonly<Record<string, unknown>>): void {
    const left = this.selectedItems.filter(({ id }) => !(id in ids));
    if (left.length < this.selectedItems.length) this.select(left);
  }

  private getActiveHotKeys(): HotKeys {
    const entries = Object.entries(this.getHotKeys());
    return Object.fromEntries(entries.map(([key, act]) => [key, (event: KeyboardEvent) => this.hasKeys && act(event)]));
  }

  private begin(
    container: HTMLElement,
    view: View,
    options: Omit<ShowViewOptions, 'view'>,
    filters: readonly ViewFilterEntry[],
  ): void {
    this.container = container;
    this.view = view;
    this.options = options;
    this.filters = filters;
    this.selectedItems = options.selectedItems ?? [];
    this.disabled = Boolean(options.disabled);
    this.selectable = options.mode === ViewMode.SELECTABLE;
    this.user = CurrentUser.getCurrentUserWithParsedToken();
    this.showing.onShow();
  }

  /** A display can be shown again: another view then finds nothing of this one. */
  private end(): void {
    this.showings.drop();
    this.erase?.();
    this.closeActionDialog();
    this.itemDialog?.onClose();
    this.addDialog?.onClose();
    this.list?.close();
    this.rendered.clear();
    this.erase = this.itemDialog = this.addDialog = undefined;
    this.view = this.options = this.container = this.list = this.map = undefined;
    this.focusedId = this.lastSelectedId = undefined;
    this.selectedItems = [];
    this.isCheckedSelectAll = false;
  }
}

lazyInject(
  ViewDisplayItemsPresenter.prototype,
  'queryService',
  ApplicationDiType.IQueryService as ServiceIdentifier<QueryService>,
);
