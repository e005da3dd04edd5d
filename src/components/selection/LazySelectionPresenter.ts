import { action, makeObservable, observable, reaction, runInAction, untracked } from 'mobx';
import { Broadcast } from '~/kernel/base/Broadcast';
import { makeLogger } from '~/kernel/base/makeLogger';
import { Helper } from '~/kernel/Helper';
import { IdentifiableUtils } from '~/kernel/values/IdentifiableUtils';
import { latestOnly } from '~/kernel/values/latestOnly';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { FieldSpecification } from '~/data/core/FieldSpecification';
import { Operators } from '~/data/core/Operators';
import { EmptyAndSpecification, EmptyOrSpecification } from '~/data/core/queryTokens';
import type { Pagination, ReadOptions } from '~/data/core/ReadOptions';
import type { Specification } from '~/data/core/Specification';
import type { SpecificationBuilder } from '~/data/core/SpecificationBuilder';
import { SpecificationUtils } from '~/data/core/SpecificationUtils';
import { type SelectionParams, SelectionPresenter } from './SelectionPresenter';
import type { ViewRecord } from './ViewRecord';

export interface LazySelectionParams<Entity extends { id: string }, Item extends ViewRecord>
  extends SelectionParams<Entity, Item>, Pagination {
  sort?: ReadOptions['sort'];
  /** Each has all that is shown read again. */
  updateEvents?: string | readonly string[];
}

const PAGE_SIZE = 20;

const logger = makeLogger('selection-presenter');

/**
 * A selection that reads its entities page by page. Only the newest request counts; one that fails or is overtaken leaves
 * `offset` and `limit` at the last page that has arrived, so that no entity is skipped or shown twice.
 */
export abstract class LazySelectionPresenter<
  Entity extends { id: string },
  Item extends ViewRecord = Entity & ViewRecord,
> extends SelectionPresenter<Entity, Item> {
  limit: number;
  offset: number;
  sort: ReadOptions['sort'];
  private hasNext = false;
  private readonly updateEvents: string | readonly string[];
  private readonly requests = latestOnly();
  private running: { end: Promise<void>; pagingBefore: Required<Pagination> } | undefined;

  constructor({ limit, offset = 0, sort, updateEvents = [], ...params }: LazySelectionParams<Entity, Item> = {}) {
    super(params);
    this.limit = limit || PAGE_SIZE;
    this.offset = offset;
    this.sort = sort;
    this.updateEvents = updateEvents;
    this.hasMore = this.hasMore.bind(this);
    this.onShowMore = this.onShowMore.bind(this);
    this.searchViewModel?.setOnClearSearchCb(() => this.clearOffset());
    makeObservable<this, 'hasNext'>(this, { hasNext: observable, setHasNext: action, onGetItems: action });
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
    return this.hasNext;
  }

  override onOpen(): void {
    // The first request comes a moment later: until then the list is not an empty one.
    if (!this.isOpen) this.setIsLoading(true);
    super.onOpen();
  }

  override clear(): void {
    this.abandonRequest();
    this.setIsLoading(false);
    this.clearOffset();
    this.clearLimit();
    this.onGetItems([]);
    super.clear();
  }

  updateList(): Promise<void> {
    return this.reload(() => this.requestItems());
  }

  updateListBySearchValue(): Promise<void> {
    return this.reload(() => this.requestSearchItems());
  }

  /** Overtakes nothing: it takes its turn after the request that runs, and ends with the one that overtakes it. */
  async onShowMore(): Promise<void> {
    while (this.running) await this.running.end;
    if (!this.hasMore()) return;
    const page = this.request({ offset: this.offset + this.limit }, (entities) => {
      // An entity made meanwhile pushes the last one of a page on to the next.
      const known = new Set(IdentifiableUtils.getIds(this.items));
      this.setHasNext(entities.length);
      this.addItems(entities.filter(({ id }) => !known.has(id)));
    });
    await page.then(() => this.running?.end);
  }

  /** Reads all that is shown again, in one request. */
  async updateListOnEventTrigger(): Promise<void> {
    if (!this.isOpen) return;
    await this.request({ offset: 0, limit: Math.max(this.offset + this.limit, PAGE_SIZE) }, (entities) => {
      this.onGetItems(entities);
      this.setOffset(this.limit - PAGE_SIZE);
      this.clearLimit();
    });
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
    this.hasNext = count === this.limit;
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

  /** The phone's database wants its conditions joined by tokens. */
  addEmptyAndSpecification(builder: SpecificationBuilder): void {
    if (Helper.isNative) builder.addSpecification(EmptyAndSpecification());
  }

  addEmptyOrSpecification(builder: SpecificationBuilder): void {
    if (Helper.isNative) builder.addSpecification(EmptyOrSpecification());
  }

  onRequestError(failure: unknown): void {
    logger.error('the items could not be read', failure);
    RequestUtils.showRequestError(failure);
  }

  protected override startWatching(): (() => void)[] {
    const refresh = () => void this.updateListOnEventTrigger();
    Broadcast.on(this.updateEvents, refresh);
    return [
      ...super.startWatching(),
      () => Broadcast.off(this.updateEvents, refresh),
      reaction(
        () => this.searchValue,
        () => this.endPaging(),
      ),
    ];
  }

  /** The items that are shown answer a former question: no page of the new one may follow them. */
  private endPaging(): void {
    this.abandonRequest();
    this.setHasNext(0);
    if (untracked(() => this.items.length)) this.clearOffset();
  }

  private reload(read: () => Promise<readonly Entity[]>): Promise<void> {
    this.endPaging();
    this.setIsLoading(true);
    return this.request({}, (entities) => this.onGetItems(entities), read);
  }

  private abandonRequest(): void {
    this.requests.drop();
    Object.assign(this, this.running?.pagingBefore);
    this.running = undefined;
  }

  private request(
    paging: Pagination,
    take: (entities: readonly Entity[]) => void,
    read = () => (this.searchValue ? this.requestSearchItems() : this.requestItems()),
  ): Promise<void> {
    this.abandonRequest();
    const isNewest = this.requests.next();
    const pagingBefore = { offset: this.offset, limit: this.limit };
    const finish = (step: () => void) => {
      if (!isNewest()) return;
      runInAction(() => {
        step();
        this.running = undefined;
        this.setIsLoading(false);
      });
    };
    Object.assign(this, paging);
    const end = new Promise<readonly Entity[]>((resolve) => resolve(read()))
      .then((entities) => finish(() => take(entities)))
      .catch((failure: unknown) =>
        finish(() => {
          this.abandonRequest();
          this.onRequestError(failure);
        }),
      );
    this.running = { end, pagingBefore };
    return end;
  }
}
