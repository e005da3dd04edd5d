import { action, makeObservable, reaction, untracked } from 'mobx';
import { onEvents } from '~/kernel/base/onEvents';
import { Helper } from '~/kernel/Helper';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import { FieldSpecification } from '~/data/core/specification/FieldSpecification';
import { Operators } from '~/data/core/specification/Operators';
import { EmptyAndSpecification, EmptyOrSpecification } from '~/data/core/specification/queryTokens';
import type { Pagination, ReadOptions } from '~/data/core/ReadOptions';
import type { Specification } from '~/data/core/specification/Specification';
import type { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import type { AnyEvent } from '~/vocabulary/eventTable';
import { type Page, pagedList } from '../lists/pagedList';
import { type SelectionParams, SelectionPresenter } from './SelectionPresenter';
import type { ViewRecord } from './ViewRecord';

export interface LazySelectionParams<Entity extends { id: string }, Item extends ViewRecord>
  extends SelectionParams<Entity, Item>, Pagination {
  sort?: ReadOptions['sort'];
  /** Each of these refreshes the shown items. Those that arrive during a request bring one refresh after it. */
  updateEvents?: AnyEvent | readonly AnyEvent[];
}

const PAGE_SIZE = 20;

/** A selection that reads its entities page by page. */
export abstract class LazySelectionPresenter<
  Entity extends { id: string },
  Item extends ViewRecord = Entity & ViewRecord,
> extends SelectionPresenter<Entity, Item> {
  /** With `offset`, the page that is being read; between requests, the last page that has arrived. */
  limit: number;
  offset: number;
  sort: ReadOptions['sort'];
  private readonly updateEvents: readonly AnyEvent[];
  /** The `offset` at which the list was begun. */
  private firstOffset = 0;
  /** Set while a request runs: what `offset` and `limit` return to if it fails or is discarded. */
  private pageBefore?: Page;
  private readonly pages = pagedList<Entity>({
    read: ({ offset, limit }) => {
      this.pageBefore = { offset: this.offset, limit: this.limit };
      this.offset = this.firstOffset + offset;
      this.limit = limit;
      return this.searchValue ? this.requestSearchItems() : this.requestItems();
    },
    onLoaded: (entities, isAppended) => {
      // A refresh has read several pages at once.
      this.setOffset(this.offset + this.limit - this.pages.pageSize);
      this.limit = this.pages.pageSize;
      this.pageBefore = undefined;
      if (isAppended) this.addItems(entities);
      else this.setItems(entities);
      this.setIsLoading(false);
    },
    onFailure: (failure) => {
      this.restorePage();
      this.setIsLoading(false);
      this.onRequestError(failure);
    },
  });

  constructor({ limit, offset = 0, sort, updateEvents = [], ...params }: LazySelectionParams<Entity, Item> = {}) {
    super(params);
    this.limit = limit || PAGE_SIZE;
    this.offset = offset;
    this.sort = sort;
    this.updateEvents = [updateEvents].flat();
    this.hasMore = this.hasMore.bind(this);
    this.onShowMore = this.onShowMore.bind(this);
    this.searchViewModel?.setOnClearSearchCb(() => this.clearOffset());
    makeObservable(this, { setHasNext: action, onGetItems: action });
  }

  /** An empty list must then not be drawn as "nothing found". */
  get hasFailed(): boolean {
    return this.pages.hasFailed;
  }

  /** The entities of the page that `getRequestOptions` names. */
  abstract requestItems(): Promise<readonly Entity[]>;

  requestSearchItems(): Promise<readonly Entity[]> {
    return this.requestItems();
  }

  getRequestOptions(): ReadOptions {
    return { pagination: { limit: this.limit, offset: this.offset }, sort: this.sort };
  }

  hasMore(): boolean {
    return this.pages.hasMore();
  }

  override onOpen(): void {
    // The first request starts a moment later; until then the list must not look empty.
    if (!this.isOpen) this.setIsLoading(true);
    super.onOpen();
  }

  override clear(): void {
    this.endPaging();
    this.setIsLoading(false);
    this.clearOffset();
    this.clearLimit();
    this.onGetItems([]);
    super.clear();
  }

  updateList(): Promise<void> {
    this.endPaging();
    this.setIsLoading(true);
    this.pages.pageSize = this.limit;
    this.firstOffset = this.offset;
    this.pages.open();
    // Unlike `open`, this calls `requestItems` at once, so that the automatic refresh tracks the observables it reads.
    return this.pages.refresh();
  }

  updateListBySearchValue(): Promise<void> {
    return this.updateList();
  }

  onShowMore(): Promise<void> {
    return this.pages.showMore();
  }

  updateListOnEventTrigger(): Promise<void> {
    return this.pages.refresh();
  }

  setOffset(offset: number): void {
    this.offset = Math.max(offset, 0);
  }

  clearOffset(): void {
    this.setOffset(0);
  }

  setLimit(limit: number): void {
    this.limit = Math.max(limit, PAGE_SIZE);
  }

  clearLimit(): void {
    this.setLimit(PAGE_SIZE);
  }

  setHasNext(count: number): void {
    this.pages.hasNext = count === this.limit;
  }

  onGetItems(entities: readonly Entity[]): void {
    this.setHasNext(entities.length);
    this.setItems(entities);
  }

  getSearchSpecification(): Specification {
    return new FieldSpecification(this.searchFields[0]!, Operators.CONTAINS, this.searchValue);
  }

  getAncestrySpecification(path: string): Specification {
    return SpecificationUtils.findByAncestry(path);
  }

  /** The phone's database needs explicit AND and OR tokens between conditions. */
  addEmptyAndSpecification(builder: SpecificationBuilder): void {
    if (Helper.isNative) builder.addSpecification(EmptyAndSpecification());
  }

  addEmptyOrSpecification(builder: SpecificationBuilder): void {
    if (Helper.isNative) builder.addSpecification(EmptyOrSpecification());
  }

  onRequestError(failure: unknown): void {
    showLostConnection('selection-presenter could not read its items', failure);
  }

  protected override startWatching(): (() => void)[] {
    return [
      ...super.startWatching(),
      onEvents(this.updateEvents, () => this.updateListOnEventTrigger()),
      reaction(
        () => this.searchValue,
        () => this.endPaging(),
      ),
    ];
  }

  /** The shown items stay until the new ones arrive, but no page of the new query may be appended to them. */
  private endPaging(): void {
    this.restorePage();
    // An `offset` that was set beforehand is kept for the first page.
    if (!untracked(() => this.pages.isLoading)) this.clearOffset();
    this.pages.close();
  }

  private restorePage(): void {
    Object.assign(this, this.pageBefore);
    this.pageBefore = undefined;
  }
}
