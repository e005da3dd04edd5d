import { action, makeObservable, observable, observableRef } from 'mobx';
import { type FollowedEvent, followEvents, onlyIf } from '~/kernel/base/followEvents';
import { platform } from '~/kernel/base/platform';
import type { Release } from '~/kernel/base/Release';
import { whileShown } from '~/kernel/base/whileShown';
import { isRestoreMode } from '~/kernel/ports/isRestoreMode';
import { latestOnly } from '~/kernel/values/latestOnly';
import { showFailure } from '~/server/rest/failures/showFailure';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';

export interface Page {
  offset: number;
  limit: number;
}

export interface PagedListOptions<Item> {
  /**
   * Returns the items of a page. Anything but exactly `limit` entries is the end of the list, so an item that must not
   * be shown leaves undefined in its place. See also `filter`.
   */
  read: (page: Page) => Promise<readonly (Item | undefined)[]>;
  pageSize?: number;
  /** Each burst of these refreshes the list. */
  events?: readonly FollowedEvent[];
  /** For a condition that the server cannot apply. Reading goes on until a page of items has passed it. */
  filter?: (items: readonly Item[]) => readonly Item[];
  /** Runs in the action that changes `items`. `arrived` is the next page if `isAppended`, otherwise the whole list. */
  onLoaded?: (arrived: readonly Item[], isAppended: boolean) => void;
  /** Replaces the usual notice and log line. */
  onFailure?: (failure: unknown) => void;
}

interface Answer<Item> {
  items: Item[];
  nextOffset: number;
  hasNext: boolean;
}

const PAGE_SIZE = 20;

/**
 * An observable list that is read page by page. One request runs at a time: `refresh` and `showMore` wait for their
 * turn, `restart`, `reload` and `close` discard its answer. No method rejects, and a closed list reads nothing.
 */
export class PagedList<Item extends { id: string }> {
  items: readonly Item[] = [];
  /** True until the first page has arrived or failed. A refresh and further pages leave it false. */
  isLoading = true;
  /** The first page or the last refresh has failed, so an empty list must not be drawn as "nothing found". */
  hasFailed = false;
  hasNext = false;
  pageSize: number;
  private isOpen = false;
  /** Also counts the items that `filter` has left out. */
  private nextOffset = 0;
  /** Items may have moved, so reading on from `nextOffset` could skip some. */
  private isStale = false;
  /** A read from the start is waiting for its turn. One request serves all who wait, even if it fails. */
  private isDue = false;
  /** Resolves when the request has ended or has been discarded. */
  private running?: Promise<void>;
  private resolveRunning = () => {};
  private readonly starts = latestOnly();
  private isSameStart = () => false;
  private readonly subscriptions = whileShown(() => {
    const backOnline = onlyIf(OnlineCheckEvents.online, () => this.hasFailed);
    // A phone has no copy of the archive: while that is shown, each list changes its source with the connection.
    const otherSource = onlyIf(OnlineCheckEvents.changed, () => platform.isNative && isRestoreMode());
    const events = [...(this.options.events ?? []), backOnline, otherSource];
    const refresh = () => {
      // A refresh that waits for its turn serves all events.
      if (!this.isDue) void this.refresh();
    };
    return [followEvents(events, refresh), () => this.stop()];
  });

  constructor(private readonly options: PagedListOptions<Item>) {
    this.pageSize = options.pageSize ?? PAGE_SIZE;
    makeObservable<this, 'reset' | 'take' | 'fail'>(this, {
      items: observableRef,
      isLoading: observable,
      hasFailed: observable,
      hasNext: observable,
      remove: action,
      replace: action,
      reset: action,
      take: action,
      fail: action,
    });
  }

  /** Reads the first page and follows the events. Returns `close`. */
  open(): Release {
    this.subscriptions.onShow();
    this.isOpen = true;
    void this.restart();
    return this.close;
  }

  /** Unsubscribes and forgets the items. A logout does the same. */
  readonly close: Release = this.subscriptions.onHide;

  /** Empties the list and reads its first page. Call it when the place, search, filters or order have changed. */
  restart = (): Promise<void> => this.start({ keepsItems: false });

  /** Like `restart`, but the items stay until the first page replaces them, and also if it fails. */
  reload = (): Promise<void> => this.start({ keepsItems: true });

  /** Reads all shown pages again in one request. The items stay meanwhile. */
  refresh = async (): Promise<void> => {
    if (!this.isOpen) return;
    this.isStale = this.isDue = true;
    await this.loadIfDue();
  };

  /** With `showMore`, in the form that `InfinityList` takes. */
  hasMore = (): boolean => this.hasNext;

  /** After a failure the next call asks for the same page. */
  showMore = async (): Promise<void> => {
    const { isSameStart } = this;
    while (this.running) await this.running;
    if (isSameStart() && this.hasNext) await this.load(true);
  };

  /** Takes deleted items out at once, without waiting for the refresh. */
  remove(isDeleted: (item: Item) => boolean): void {
    if (!this.items.some(isDeleted)) return;
    this.items = this.items.filter((item) => !isDeleted(item));
    this.isStale = true;
  }

  /** Shows newer versions of items in their places. Only while `isReading` is false: an older answer could follow. */
  replace(versions: readonly Item[]): void {
    const newer = new Map(versions.map((item) => [item.id, item]));
    this.items = this.items.map((item) => newer.get(item.id) ?? item);
    // With a new status, for example, the server may leave them out of the filtered list by now.
    this.isStale = true;
  }

  /** A request is under way. What it brings may be older than an event that has just come. */
  get isReading(): boolean {
    return Boolean(this.running);
  }

  private async start({ keepsItems }: { keepsItems: boolean }): Promise<void> {
    if (!this.isOpen) return;
    this.reset(keepsItems);
    const { isSameStart } = this;
    // Opening a list and then setting its order and filters, all in one go, must send one request.
    await Promise.resolve();
    if (isSameStart()) await this.loadIfDue();
  }

  private stop(): void {
    this.isOpen = false;
    this.reset();
  }

  private reset(keepsItems = false): void {
    this.isSameStart = this.starts.next();
    this.endRequest();
    if (!keepsItems) this.items = [];
    this.nextOffset = 0;
    this.isLoading = this.isDue = true;
    this.hasFailed = this.hasNext = this.isStale = false;
  }

  private async loadIfDue(): Promise<void> {
    const { isSameStart } = this;
    while (this.running) await this.running;
    if (isSameStart() && this.isDue) await this.load(false);
  }

  private async load(isMore: boolean): Promise<void> {
    const { isSameStart, pageSize } = this;
    const isAppended = isMore && !this.isStale;
    // Whole pages, so that a list whose end was reached gets a short answer again.
    const pages = Math.max(1, Math.ceil(this.nextOffset / pageSize)) + Number(isMore);
    const page = isAppended ? { offset: this.nextOffset, limit: pageSize } : { offset: 0, limit: pages * pageSize };
    this.isStale = this.isDue = false;
    this.running = new Promise((resolve) => (this.resolveRunning = resolve));
    try {
      const answer = await this.read(page, isSameStart);
      if (isSameStart()) this.take(answer, isAppended);
    } catch (failure) {
      if (!isSameStart()) return;
      if (!isAppended) this.fail();
      this.report(failure, isMore);
    } finally {
      if (isSameStart()) this.endRequest();
    }
  }

  private async read({ offset, limit }: Page, isWanted: () => boolean): Promise<Answer<Item>> {
    const items: Item[] = [];
    for (; ; limit = this.pageSize) {
      const page = await this.options.read({ offset, limit });
      const there = page.filter((item) => item !== undefined);
      items.push(...(this.options.filter?.(there) ?? there));
      offset += page.length;
      const hasNext = page.length === limit;
      if (!hasNext || items.length >= this.pageSize || !isWanted()) return { items, nextOffset: offset, hasNext };
    }
  }

  private take({ items, nextOffset, hasNext }: Answer<Item>, isAppended: boolean): void {
    const kept = isAppended ? this.items : [];
    // An item that was created meanwhile pushes the last one of a page on to the next.
    const ids = new Set(kept.map(({ id }) => id));
    const arrived = items.filter(({ id }) => !ids.has(id) && ids.add(id));
    this.items = [...kept, ...arrived];
    this.nextOffset = nextOffset;
    this.hasNext = hasNext;
    this.isLoading = this.hasFailed = false;
    this.options.onLoaded?.(arrived, isAppended);
  }

  private fail(): void {
    this.isLoading = false;
    this.hasFailed = this.isStale = true;
  }

  private report(failure: unknown, isMore: boolean): void {
    if (this.options.onFailure) this.options.onFailure(failure);
    else if (isMore) showFailure(failure);
    // The screen draws `hasFailed`, or still has its rows.
    else showLostConnection('a list could not be loaded', failure);
  }

  private endRequest(): void {
    this.resolveRunning();
    this.running = undefined;
  }
}

export const pagedList = <Item extends { id: string }>(options: PagedListOptions<Item>): PagedList<Item> =>
  new PagedList(options);
