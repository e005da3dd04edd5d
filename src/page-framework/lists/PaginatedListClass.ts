import { Broadcast } from '~/kernel/base/Broadcast';
import { latestOnly } from '~/kernel/values/latestOnly';
import type { AnyEvent } from '~/vocabulary/eventTable';
import type { Elements } from '../dom/dom';
import { appendRows } from './appendRows';
import { BaseListClass, type BaseListParams } from './BaseListClass';
import type { ListItem } from './ItemStrategy';

export interface PaginatedListParams<Item> extends BaseListParams {
  /** The page size. */
  max?: number;
  updateEvsList?: readonly AnyEvent[];
  sortFunc?: (items: Item[]) => unknown;
}

const PAGE_SIZE = 50;

/** Reads its items page by page, each when the user asks for more. */
export class PaginatedListClass<
  Item extends ListItem = ListItem,
  Row extends ListItem = ListItem,
  Params extends PaginatedListParams<Item> = PaginatedListParams<Item>,
> extends BaseListClass<Item, Row, Params> {
  private readonly pageSize = this.params.max ?? PAGE_SIZE;
  private offset = 0;
  private hasMore = false;
  private isReading = false;
  /** Set from the start of a reload until it succeeds: the rows are outdated, so no page may be appended to them. */
  private isStale = false;
  private readonly reads = latestOnly();
  private moreButton?: Elements;

  override init(): void {
    const { updateEvsList } = this.params;
    if (updateEvsList?.length) Broadcast.on(updateEvsList, () => this.updateList());
    super.init();
  }

  override prepareContent(content: Elements): void {
    super.prepareContent(content);
    this.moreButton = content.find('.do-show-more');
    this.moreButton.on('click', () => this.showMore());
    this.updateButton();
  }

  /** Implemented by subclasses. After a failure it must show the error itself and call back with undefined. */
  getItems(_callback: (items: Item[] | undefined) => void, _limit: number, _offset: number): void {}

  setItems(items: readonly Item[]): void {
    this.offset = 0;
    this.isStale = false;
    this.scope.items.splice(0);
    this.addItems(items);
  }

  /** Skips items that are already shown: an item may have moved to the next page between two reads. */
  addItems(items: readonly Item[]): void {
    const shown = new Set(this.scope.items.map(({ id }) => String(id)));
    const added = items.filter(({ id }) => !shown.has(String(id)));
    appendRows(
      this.scope.items,
      added.map((item) => this.createScopeItem(item)),
    );
  }

  updateList(): void {
    this.isStale = true;
    this.read(0, (items) => this.setItems(items));
  }

  updateItemList(): void {
    this.updateList();
  }

  getItemFromScope(id: unknown): Row | undefined {
    return this.scope.items.find((row) => row.id === id);
  }

  private showMore(): void {
    if (this.isReading) return;
    if (this.isStale) this.updateList();
    else this.read(this.offset, (items) => this.addItems(items));
  }

  private read(offset: number, show: (items: Item[]) => void): void {
    const isNewest = this.reads.next();
    this.isReading = true;
    this.updateButton();
    this.getItems(
      (received) => {
        if (!isNewest()) return;
        if (Array.isArray(received)) {
          const items = [...received];
          this.params.sortFunc?.(items);
          show(items);
          this.offset = offset + this.pageSize;
          this.hasMore = items.length >= this.pageSize;
        }
        // After a failure the same page can be asked for again.
        this.isReading = false;
        this.updateButton();
      },
      this.pageSize,
      offset,
    );
  }

  private updateButton(): void {
    this.moreButton?.toggleClass('tq-hide', this.isReading || !this.hasMore);
  }
}
