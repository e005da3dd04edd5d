import { computed, makeObservable, observable, override } from 'mobx';
import { showFailure } from '~/server/rest/failures/showFailure';
import { type Page, type PagedList, pagedList } from '~/components/lists/pagedList';
import { ViewDisplayItemsPresenter, type ViewPage } from '../display/ViewDisplayItemsPresenter';
import type { ViewItem } from '../display/ViewItem';
import { type ViewFilterEntry, ViewUtils } from '../display/ViewUtils';
import { buildTree } from './buildTree';
import type { TreeRenderItem } from './TreeRenderItem';

/** Shows the items of a view as a tree. Each level is read page by page, once its node is opened. */
export class TreeViewPresenter extends ViewDisplayItemsPresenter<TreeRenderItem> {
  /** By the opened node, or the one that is being opened. The list of the base holds the top level. */
  private readonly levels = observable.map<string, PagedList<ViewItem>>([], { deep: false });

  constructor() {
    super();
    makeObservable(this, { items: override, treeItems: computed, expandedIds: computed });
  }

  /** All loaded items. One that has moved meanwhile may have come with two levels. */
  override get items(): readonly ViewItem[] {
    const loaded = [...super.items, ...[...this.levels.values()].flatMap(({ items }) => items)];
    return [...new Map(loaded.toReversed().map((item) => [item.id, item])).values()].toReversed();
  }

  get treeItems(): ReadonlyMap<string | null, TreeRenderItem[]> {
    return buildTree(this.renderItems);
  }

  /** A node opens when its first page has arrived. */
  get expandedIds(): string[] {
    return [...this.levels].flatMap(([id, level]) => (level.isLoading ? [] : id));
  }

  /** The user waits for the node to open. */
  isOpening(id: string): boolean {
    return Boolean(this.levels.get(id)?.isLoading);
  }

  override toRenderItem(item: ViewItem): TreeRenderItem {
    const node = super.toRenderItem(item);
    return { ...node, parentId: node.parentId || null };
  }

  hasMoreIn(parentId: string | null): boolean {
    return parentId === null ? this.hasMore() : Boolean(this.levels.get(parentId)?.hasNext);
  }

  requestItemsByParentId = async (parentId: string | null): Promise<void> =>
    parentId === null ? this.requestItems() : this.levels.get(parentId)?.showMore();

  /** Opens a node, or closes it together with all nodes below it. */
  toggle(id: string): void {
    if (this.disabled) return;
    if (this.levels.has(id)) this.collapse(id);
    else this.expand(id);
  }

  onSelectItems(ids: readonly string[]): void {
    if (this.disabled) return;
    for (const id of ids.filter((each) => !this.selectedIds.has(each))) this.onClickItem(id);
  }

  override clearView(): void {
    this.collapseAll();
    super.clearView();
  }

  protected override loadItems(): Promise<void> {
    this.collapseAll();
    return super.loadItems();
  }

  /** Any item may have moved to another node. */
  protected override async refreshItems(): Promise<void> {
    this.collapseAll();
    await this.list?.reload();
  }

  /** A page of a tree is one of a single level, while `items` are those of all. */
  protected override onCreate(): void {}

  /** The base asks for the top level. */
  protected override getByViewId(page: Page, filters: readonly ViewFilterEntry[]): Promise<ViewPage> {
    return this.getLevel(null, page, filters);
  }

  protected async render(container: HTMLElement) {
    const { drawTreeView } = await import('./drawTreeView');
    return drawTreeView(container, this);
  }

  private getLevel(parentId: string | null, page: Page, filters = this.filters): Promise<ViewPage> {
    return super.getByViewId(page, [...ViewUtils.toViewFiltersParentId(parentId), ...filters]);
  }

  private expand(id: string): void {
    const level = pagedList<ViewItem>({
      read: (page) => this.getLevel(id, page),
      pageSize: this.list?.pageSize,
      onFailure: (failure) => {
        showFailure(failure);
        // The next click tries again.
        if (!level.items.length) this.collapse(id);
      },
    });
    level.open();
    this.levels.set(id, level);
  }

  /** An answer that is still on its way is dropped. */
  private collapse(id: string): void {
    const level = this.levels.get(id);
    if (!level) return;
    const inner = level.items;
    this.levels.delete(id);
    level.close();
    for (const item of inner) this.collapse(item.id);
  }

  private collapseAll(): void {
    for (const level of this.levels.values()) level.close();
    this.levels.clear();
  }
}
