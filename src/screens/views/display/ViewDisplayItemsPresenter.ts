import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import type { ServiceIdentifier } from 'inversify';
import { followEvents } from '~/kernel/base/followEvents';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { whileShown } from '~/kernel/base/whileShown';
import { lazyInject } from '~/kernel/injection/lazyInject';
import { notify } from '~/kernel/ports/notify';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { logFailure } from '~/server/rest/failures/logFailure';
import { tryAction } from '~/server/rest/failures/tryAction';
import { CurrentUser } from '~/server/session/CurrentUser';
import { type HookFunction, hookEvaluator } from '~/data/hooks/HookEvaluator';
import type { QueryService } from '~/data/rest/QueryService';
import { ApplicationDiType } from '~/data/start/ApplicationDiType';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { AvatarImageSize } from '~/entities/user/AvatarImageSize';
import { UserUtils } from '~/entities/user/UserUtils';
import type { View } from '~/entities/view/View';
import { type HotKeys, hotKeys } from '~/page-framework/core/hotKeys';
import { type Page, type PagedList, pagedList } from '~/components/lists/pagedList';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { ViewEvents } from '~/vocabulary/events/entities/ViewEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import type { ObjectType } from '~/vocabulary/ObjectType';
import type { IdMap } from '~/vocabulary/payloads';
import { words } from '../page/words';
import { cleanRow } from './cleanRow';
import { eventsByType } from './eventsByType';
import { findDeletable } from './findDeletable';
import { ItemSelection, type SelectionOptions } from './ItemSelection';
import { openItems } from './openItems';
import { removeByType } from './removeByType';
import { ViewDialogs } from './ViewDialogs';
import type { RenderItem, ViewItem } from './ViewItem';
import { type ViewFilterEntry, ViewUtils } from './ViewUtils';

export interface ShowViewOptions extends SelectionOptions {
  view: View;
  disabled?: boolean;
  /** Each item gets a button that removes it. */
  removable?: boolean;
  /** Offers a bar of actions while items are being selected. */
  canShowActions?: boolean;
  /** The element that scrolls; the container if it is left out. */
  scrollableTarget?: HTMLElement | null;
  /** The display acts on keys while nothing is open over it. */
  hasHotKeys?: boolean;
  /** Replaces the title of the screen, or restores it. */
  setTitle?: (title?: string) => void;
  /** Replaces the deletion of the item. */
  onRemoveItem?: (id: string) => void;
  /** Replaces the item's dialog. */
  onClickItem?: (id: string) => void;
  /** Without ids, the document is about all items that the filters find. */
  onClickReport?: (items: { ids?: string[] }) => void;
}

/** Undefined stands in the place of an entry that is no item. */
export type ViewPage = readonly (ViewItem | undefined)[];

const PAGE_SIZE = 12;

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

/** What belongs to one showing of a view. The next one begins with a new object. */
class Showing<Shown> {
  readonly user = CurrentUser.getCurrentUserWithParsedToken();
  readonly dialogs: ViewDialogs;
  /** Removes what was drawn. Undefined until the display is drawn. */
  erase?: Release;
  /** Somebody has removed the view. */
  isRemoved = false;
  map?: HookFunction;
  /** Makes the rows again only for items that have changed: each call runs a script. */
  rendered = new Map<string, Shown>();

  constructor(
    readonly container: HTMLElement,
    readonly view: View,
    readonly options: Omit<ShowViewOptions, 'view'>,
    readonly list: PagedList<ViewItem>,
  ) {
    makeObservable(this, { erase: observableRef, isRemoved: observable });
    this.dialogs = new ViewDialogs(view);
  }

  end(): void {
    this.erase?.();
    this.dialogs.close();
    this.list.close();
  }
}

/**
 * Shows the items of a view in an element of another screen: reads them page by page, follows their changes, and opens,
 * creates, selects and removes them. Each kind of display extends it with `render` and `toRenderItem`.
 */
export abstract class ViewDisplayItemsPresenter<Shown extends RenderItem = RenderItem> extends ItemSelection {
  filters: readonly ViewFilterEntry[] = [];
  disabled = false;
  /** False while a filter that the view requires has no value: the display then stays empty. */
  isFilterSelected = true;
  declare readonly queryService: QueryService;
  private hasKeys = true;
  private showing?: Showing<Shown>;
  private readonly following = whileShown(() => [
    ...followItems(
      this.view?.query?.type,
      () => this.refreshItems(),
      (ids) => this.forget(ids),
    ),
    onEvents(ViewEvents.onRemove, (ids) => this.view && this.view.id in ids && this.takeDown()),
    // A link may lead to an item of the view that is shown already.
    onEvents(RouteEvents.changed, () => this.openLinkedItem()),
    ...(this.options?.hasHotKeys ? [hotKeys(this.showing!.container, this.getActiveHotKeys())] : []),
    () => this.end(),
  ]);

  constructor() {
    super();
    makeObservable<this, 'showing' | 'begin' | 'takeDown' | 'end'>(this, {
      showing: observableRef,
      filters: observableRef,
      disabled: observable,
      isFilterSelected: observable,
      items: computed,
      renderItems: computed,
      setDisabled: action,
      setIsFilterSelected: action,
      onClickItem: action,
      begin: action,
      takeDown: action,
      end: action,
    });
  }

  /** Draws the display into the container. Import the drawing code here: presenters load before any view opens. */
  protected abstract render(container: HTMLElement): Release | Promise<Release>;

  get view(): View | undefined {
    return this.showing?.view;
  }

  protected get options(): Omit<ShowViewOptions, 'view'> | undefined {
    return this.showing?.options;
  }

  protected get list(): PagedList<ViewItem> | undefined {
    return this.showing?.list;
  }

  get items(): readonly ViewItem[] {
    return this.list?.items ?? [];
  }

  /** An item that the view's function cannot handle gets an empty row, so that it can be seen when it is selected. */
  get renderItems(): readonly Shown[] {
    const { showing } = this;
    if (!showing) return [];
    const former = showing.rendered;
    showing.rendered = new Map();
    return this.items.map((item) => {
      const key = JSON.stringify(item);
      const row = former.get(key) ?? this.toRow(item);
      showing.rendered.set(key, row);
      return row;
    });
  }

  /** Applies the view's function to the item. May throw. */
  toRenderItem(item: ViewItem): Shown {
    const row = cleanRow(this.showing?.map?.(item));
    return { ...row, id: row.id || item.id } as Shown;
  }

  /** Until this is true, the host shows that something is loading. */
  get isDrawn(): boolean {
    return Boolean(this.showing?.erase);
  }

  /** Somebody has removed the view. Its dialogs stay open: the user may have half filled one. */
  get isRemoved(): boolean {
    return Boolean(this.showing?.isRemoved);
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
    return Boolean(this.showing?.dialogs.isOpening);
  }

  get removable(): boolean {
    return Boolean(this.options?.removable);
  }

  get showActions(): boolean {
    return Boolean(this.options?.canShowActions) && this.selectable;
  }

  /** Where items are picked or linked, nobody expects to delete them. */
  get isContextMenuDisabled(): boolean {
    return Boolean(this.options?.selectedItems) || this.options?.removable !== undefined;
  }

  /** A form has no place for the document of an item that it shows. */
  get canReport(): boolean {
    return Boolean(this.options?.onClickReport);
  }

  get scrollableTarget(): HTMLElement | undefined {
    return this.options?.scrollableTarget ?? this.showing?.container;
  }

  /**
   * Resolves when the first page is shown, or the display says that it has failed. Rejects only if the code that draws
   * it cannot be downloaded.
   */
  async showView(
    container: HTMLElement,
    { view, ...options }: ShowViewOptions,
    filters: readonly ViewFilterEntry[] = [],
  ): Promise<void> {
    this.clearView();
    const showing = new Showing<Shown>(container, view, options, this.makeList(view));
    this.begin(showing, filters);
    await Promise.all([this.draw(showing), this.loadItems()]);
    if (showing === this.showing) this.openLinkedItem();
  }

  /** Reads the view again with other filters. */
  async updateView(filters: readonly ViewFilterEntry[]): Promise<void> {
    runInAction(() => (this.filters = filters));
    if (this.view) await this.loadItems();
  }

  /** Like `updateView`, but the shown items that `fits` accepts stay until the new ones have come. */
  async replaceItems(filters: readonly ViewFilterEntry[], fits: (item: ViewItem) => boolean): Promise<void> {
    this.list?.remove((item) => !fits(item));
    if (!this.items.length) return this.updateView(filters);
    runInAction(() => (this.filters = filters));
    await this.refreshItems();
  }

  /** Removes what was drawn and closes the open dialogs. The host may show another view afterwards. */
  clearView(): void {
    this.following.onHide();
  }

  /** Reads the next page. */
  requestItems = async (): Promise<void> => this.list?.showMore();

  /** Reads the items again after a failure. */
  reloadItems = (): Promise<void> => this.loadItems();

  setDisabled(isDisabled: boolean): void {
    this.disabled = isDisabled;
  }

  /** Takes effect with the next `showView` or `updateView`. */
  setIsFilterSelected(isSelected: boolean): void {
    this.isFilterSelected = isSelected;
  }

  /** For a part of the screen that needs the keys while it has the focus. Dialogs need no such call. */
  setDisabledHotKeyMethods(isDisabled: boolean): void {
    this.hasKeys = !isDisabled;
  }

  onClickItem(id: string): void {
    if (this.selectable) this.changeSelectedItems(id);
    else if (this.options?.onClickItem) this.options.onClickItem(id);
    else this.openItemDialog(id);
  }

  openItemDialog(id: string): void {
    this.showing?.dialogs.openItem(id);
  }

  /** Opens the dialog for a new item, which begins with the given values and with those of the filters. */
  onAddItem(initData: object = {}): void {
    void this.openAddDialog(initData);
  }

  /** Leaves a mode for which the display has replaced the title, and restores that. */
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

  showActionDialog = async (): Promise<void> => this.showing?.dialogs.openActions(this);

  closeActionDialog = (): void => this.showing?.dialogs.closeActions();

  /** Who has ticked "Select all" also means the items that are not loaded yet. */
  generateReportBySelectedItems = (): void => {
    if (!this.selectedItems.length) return;
    this.closeActionDialog();
    const areAll = this.isCheckedSelectAll && this.hasMore();
    this.options?.onClickReport?.(areAll ? {} : { ids: toIds(this.selectedItems) });
  };

  /** Leaves out the items that may not be deleted, and selected ones that the filters hide. */
  deleteSelectedItems = async (): Promise<void> => {
    const type = this.view?.query?.type;
    const ids = toIds(this.items).filter((id) => this.selectedIds.has(id));
    if (!ids.length) return;
    this.closeActionDialog();
    await tryAction(async () => {
      const deletable = await findDeletable(type, ids);
      if (deletable.length) await removeByType(type, deletable);
      if (deletable.length < ids.length) notify('warning', words.text('notDeleted'));
    });
  };

  protected override changeSelectedItems(id: string): void {
    const wereAll = this.isCheckedSelectAll;
    super.changeSelectedItems(id);
    if (wereAll && this.hasMore()) this.tellOfSelection();
  }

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

  /** Returns whether the dialog has opened. If not, the user has been told. */
  protected async openAddDialog(initData: object): Promise<boolean> {
    const data = { ...initData, ...ViewUtils.toFilterParam(this.filters) };
    return Boolean(await this.showing?.dialogs.openNewItem(data, (item) => this.onCreate(item)));
  }

  protected dropOpeningDialog(): void {
    this.showing?.dialogs.dropOpening();
  }

  /** Reads the first page: at the start, and after a change of the filters. */
  protected async loadItems(): Promise<void> {
    if (this.isRemoved) return;
    this.list?.open();
    // Both calls together make one request.
    await this.list?.restart();
  }

  /** Reads all that is shown again, since items have changed. */
  protected async refreshItems(): Promise<void> {
    await this.list?.refresh();
  }

  /** A page of the view's items as the server returns them. */
  protected async getByViewId(page: Page, filters: readonly ViewFilterEntry[]): Promise<ViewPage> {
    const { showing } = this;
    if (!showing || !this.isFilterSelected) return [];
    await awaitStartContexts();
    const [answer] = await Promise.all([
      this.queryService.getByViewId(showing.view.id, {
        ...page,
        filters: filters.length ? JSON.stringify(ViewUtils.toFilterParam(filters)) : undefined,
        currentUser: JSON.stringify(showing.user),
      }),
      hookEvaluator.start(),
    ]);
    showing.map ??= makeMap(showing.view);
    return (answer as readonly ViewItem[]).map((item) => (isPlainObject(item) ? item : undefined));
  }

  /** The creation is also an event, whose refresh brings the new item in addition to the shown ones. */
  protected onCreate(_item: { id: string }): void {
    if (this.list) this.list.pageSize = Math.max(this.list.pageSize, this.items.length + 1);
  }

  /** A user's record has only a path of his photo. */
  protected toUserFullAvatarPath<User extends { avatar?: string | null }>(user: User): User {
    const { avatar } = user;
    const isPath = avatar && !/^(?:https?:)?\/\//.test(avatar);
    return { ...user, avatar: isPath ? UserUtils.getFullAvatarPath(avatar, AvatarImageSize.Small) : avatar };
  }

  private makeList({ query }: View): PagedList<ViewItem> {
    const { offset = 0, limit = PAGE_SIZE } = query?.pagination ?? {};
    const list = pagedList<ViewItem>({
      read: (page) => this.getByViewId({ ...page, offset: offset + page.offset }, this.filters),
      pageSize: limit,
      onLoaded: () => {
        // After a colleague's change, all that are shown may still be selected.
        if (this.isCheckedSelectAll && !list.items.every(({ id }) => this.selectedIds.has(id))) {
          this.isCheckedSelectAll = false;
          this.tellOfSelection();
        }
        list.pageSize = limit;
      },
    });
    return list;
  }

  /** Nobody would notice that the items that are not loaded, for which "Select all" stood, are out. */
  private tellOfSelection(): void {
    const { size } = this.selectedIds;
    if (size) notify('info', words.text('selected', { count: size }));
  }

  private openLinkedItem(): void {
    const id = this.view && openItems.getLinked(this.view.id);
    if (id) this.openItemDialog(id);
  }

  private toRow(item: ViewItem): Shown {
    try {
      return this.toRenderItem(item);
    } catch (failure) {
      logFailure('an item of a view cannot be displayed', failure);
      return { id: item.id } as Shown;
    }
  }

  private async draw(showing: Showing<Shown>): Promise<void> {
    const erase = await this.render(showing.container);
    if (showing === this.showing) runInAction(() => (showing.erase = erase));
    else erase();
  }

  /** An empty answer of the server would empty what forms have stored of the items, so reading stops first. */
  private takeDown(): void {
    this.list?.close();
    this.closeActionDialog();
    this.showing!.isRemoved = true;
  }

  private getActiveHotKeys(): HotKeys {
    const entries = Object.entries(this.getHotKeys());
    return Object.fromEntries(entries.map(([key, act]) => [key, (event: KeyboardEvent) => this.hasKeys && act(event)]));
  }

  private begin(showing: Showing<Shown>, filters: readonly ViewFilterEntry[]): void {
    this.showing = showing;
    this.filters = filters;
    this.disabled = Boolean(showing.options.disabled);
    this.beginSelection();
    this.following.onShow();
  }

  private end(): void {
    this.showing?.end();
    this.showing = undefined;
    this.beginSelection();
  }
}

lazyInject(
  ViewDisplayItemsPresenter.prototype,
  'queryService',
  ApplicationDiType.IQueryService as ServiceIdentifier<QueryService>,
);
