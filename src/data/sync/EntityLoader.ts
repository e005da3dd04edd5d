import { makeTimeLogger } from '~/kernel/base/makeTimeLogger';
import { trackTime } from '~/kernel/ports/trackTime';
import { isFromProxy } from '~/server/rest/failures/isFromProxy';
import { isRequestFailure } from '~/server/rest/failures/isRequestFailure';
import type { RestService } from '~/server/rest/RestService';
import type { AbstractContext } from '../core/AbstractContext';
import type { PlainItem } from '../core/entity/PlainItem';
import type { QueryParams } from '~/server/rest/QueryBuilder';
import type { DownloadProgress } from './DownloadProgress';

export type LoadedContext = Pick<
  AbstractContext,
  'name' | 'apiEndpoint' | 'withOffline' | 'hasPermission' | 'isArchiveable'
>;

/** Where an answer goes. It is stored when the promise resolves. */
export interface LoadTarget {
  store(type: string, ask: () => PromiseLike<PlainItem[]>, ids?: readonly string[]): Promise<PlainItem[]>;
  /** Like `store`, for items that the screens read already: they hear of each difference. */
  renewRows(type: string, ask: () => PromiseLike<PlainItem[]>): Promise<PlainItem[]>;
  /** The ids of what has come from the server and lies below the path. An item's own path counts too. */
  findStored(type: string, path: string): Promise<string[]>;
  /**
   * Adds the paths that these items have now: since the event that named them, they may have been moved on. The former
   * ones stay, since a move may also be unsent.
   */
  addPresentPaths(paths: readonly string[]): Promise<string[]>;
}

const PAGE_SIZE = 200;
const REFUSED = [403, 404];
/** With the pauses between the tries, so many refusals take longer than the replacement of a server. */
export const FINAL_REFUSALS = 15;

/**
 * Counts how often a load was refused; `FINAL_REFUSALS` end it. The server's own refusal is final. That of a proxy may
 * only mean that its server is being replaced, but some proxies put their own words in place of each refusal.
 */
export function countRefusals(failure: unknown, before = 0): number {
  if (!isRequestFailure(failure) || !REFUSED.includes(Number(failure.status))) return before;
  return isFromProxy(failure) ? before + 1 : FINAL_REFUSALS;
}

/** Downloads the items of one type: all of them page by page, or those that are asked for. */
export class EntityLoader {
  /** Counts the resets, so that a page that was asked for before one changes no progress. */
  private resets = 0;
  /** What has come since the type was found outdated, in this run of the app. */
  readonly renewed = new Set<string>();

  constructor(
    private readonly context: LoadedContext,
    private readonly restService: Pick<RestService, 'get'>,
    private readonly progress: DownloadProgress,
    private readonly target: LoadTarget,
  ) {}

  get type(): string {
    return this.context.name;
  }

  isLoaded(): boolean {
    return this.progress.get(this.type).isLoaded;
  }

  /** The phone can do without the server. A user without access may be granted it later. */
  isUsable(): boolean {
    return !this.context.hasPermission() || this.isLoaded();
  }

  /** Nothing is left to load. */
  isDone(): boolean {
    const { isLoaded, isOutdated } = this.progress.get(this.type);
    return !this.context.hasPermission() || (isLoaded && !isOutdated);
  }

  /** Goes on where an earlier run has stopped. Rejects when a page fails, or when the loader is reset meanwhile. */
  async loading(): Promise<void> {
    const { type, resets } = this;
    const time = makeTimeLogger(`entity loader ${type}`);
    while (!this.isDone()) {
      const { offset, lastId, isLoaded: wasLoaded, isOutdated } = this.progress.get(type);
      // The page repeats the last item. If it does not, items before it have gone and the others have moved up.
      const rows = await this.loadPage(lastId ? offset - 1 : offset, isOutdated);
      if (resets !== this.resets) throw new Error('the download was reset');
      if (!rows) return void this.progress.set({ ...this.progress.get(type), isLoaded: true, isOutdated: false });
      const isGapless = !lastId || rows[0]?.id === lastId;
      const reached = isGapless ? offset + rows.length - (lastId ? 1 : 0) : Math.max(offset - PAGE_SIZE, 0);
      if (isOutdated) for (const { id } of rows) this.renewed.add(id);
      // More than a page means that the server has sent everything.
      const isLast = isGapless && rows.length !== PAGE_SIZE;
      void this.progress.set({
        type,
        offset: reached,
        lastId: isGapless ? rows.at(-1)?.id : undefined,
        isLoaded: isLast || wasLoaded,
        isOutdated: isOutdated && !isLast,
      });
    }
    time.stopTimer();
    trackTime({
      name: `entity loaded ${type}`,
      time: time.getNumberTotal(),
      details: `sync ${time.getShortDetails()}`,
    });
  }

  /** With several paths, it loads only what lies directly below them. */
  loadByPath(path: string | readonly string[]): Promise<PlainItem[]> {
    const ask = this.makeRequest(typeof path === 'string' ? { parentPath: path } : { ancestry: path });
    return this.target.store(this.type, ask);
  }

  loadByIds(ids: readonly string[]): Promise<PlainItem[]> {
    return this.target.store(this.type, this.makeRequest({ ids }), ids);
  }

  reset(): void {
    void this.startAnew(false);
  }

  /** Has everything read again. What is complete stays in use meanwhile. */
  renew(): Promise<void> {
    return this.startAnew(this.isLoaded());
  }

  private startAnew(isOutdated: boolean): Promise<void> {
    this.resets++;
    this.renewed.clear();
    return this.progress.set({ type: this.type, offset: 0, isLoaded: isOutdated, isOutdated });
  }

  /** Returns undefined if the server refuses to give any. */
  private async loadPage(offset: number, isOutdated?: boolean): Promise<PlainItem[] | undefined> {
    const ask = this.makeRequest({ limit: PAGE_SIZE, offset });
    try {
      return await (isOutdated ? this.target.renewRows(this.type, ask) : this.target.store(this.type, ask));
    } catch (failure) {
      const record = this.progress.get(this.type);
      const refusals = countRefusals(failure, record.refusals);
      const isFinal = refusals >= FINAL_REFUSALS;
      const isOwn = isFinal && !isFromProxy(failure);
      void this.progress.set({ ...record, refusals: isOwn ? undefined : refusals });
      if (isFinal) return undefined;
      throw failure;
    }
  }

  private makeRequest(params: QueryParams): () => Promise<PlainItem[]> {
    return async () => {
      const queryParams = { ...params, includeArchived: this.context.isArchiveable() };
      const rows: unknown = await this.restService.get(this.context.apiEndpoint, { queryParams });
      if (!Array.isArray(rows)) throw new Error('wrong response');
      return rows as PlainItem[];
    };
  }
}
