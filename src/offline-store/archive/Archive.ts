import { Broadcast } from '~/kernel/base/Broadcast';
import { latestOnly } from '~/kernel/values/latestOnly';
import { AppStoreModeEvents } from '~/vocabulary/events/AppStoreModeEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { IdMap } from '~/vocabulary/payloads';
import type { StoreItem } from '../storage/StoreItem';
import { AppStore } from '../store/AppStore';
import type { ArchiveRequest } from '../store/pulls/DataProcessor';
import { ArchiveCacheController } from './ArchiveCacheController';
import { ArchiveDataFetcher } from './ArchiveDataFetcher';
import { ArchiveRequestRegister } from './ArchiveRequestRegister';

type OnLoaded = (isFailed: boolean, items: StoreItem[]) => void;

/** Archived items, fetched on demand and cached in memory. */
export class ArchiveClass {
  private readonly caches = new ArchiveCacheController();
  private readonly register = new ArchiveRequestRegister();
  private readonly generations = latestOnly();
  /** A response to a request sent before the cache was cleared may belong to the previous user. */
  private isCurrent = this.generations.next();

  constructor(private readonly fetcher: Pick<ArchiveDataFetcher, 'getData'> = new ArchiveDataFetcher()) {}

  install(bus = Broadcast, isRestoreMode = AppStore.isRestoreMode): void {
    bus.on([CalverinEvents.onLogout, PurgeCacheEvents.onBeforePurge], () => this.clearCache());
    let wasShown = isRestoreMode();
    const followMode = () => {
      // The cache is updated only while the archive is shown, so by now it may be stale.
      if (!wasShown) this.clearCache();
      wasShown = isRestoreMode();
    };
    // Runs before the other listeners, which reload from the cache on this event.
    bus.on(AppStoreModeEvents.onSet, followMode, undefined, true);
  }

  /** Calls back with the cached items, even if the request failed. */
  getData(query: ArchiveRequest, onLoaded: OnLoaded | undefined = query.onLoaded): void {
    this.loadIfNotInCache(query, (isFailed) => onLoaded?.(isFailed, this.getCachedData(query)));
  }

  loadIfNotInCache(query: ArchiveRequest, onLoaded: (isFailed: boolean) => void): void {
    if (this.register.wasRequested(query)) onLoaded(false);
    else this.loadData(query, onLoaded);
  }

  /** Always asks the server, and calls back with the records of the response. */
  loadData(query: ArchiveRequest, onLoaded: OnLoaded | undefined = query.onLoaded): void {
    const { isCurrent } = this;
    void this.fetcher.getData(query).then((answer) => {
      if (!answer || !isCurrent()) return onLoaded?.(true, []);
      this.register.addRequest(query);
      this.caches.addItems(answer.structures);
      this.caches.addItemsOfType(ObjectType.USER, answer.users);
      onLoaded?.(false, answer.structures);
    });
  }

  getCachedData(query: ArchiveRequest): StoreItem[] {
    return this.caches.getItems(query);
  }

  /** Logs nothing for a kind without a cache, because tree walks try every kind. */
  getCachedChildren(parentId: string, kind: string): StoreItem[] {
    return this.caches.caches.get(kind)?.items.childrenOf(parentId) ?? [];
  }

  walkInCachedData({ type, onItem }: { type: string; onItem: (item: StoreItem) => unknown }): void {
    for (const item of this.caches.caches.get(type)?.getAll() ?? []) onItem(item);
  }

  addItemToCache(kind: string, item: StoreItem): void {
    this.caches.addItemsOfType(kind, [item]);
  }

  /** Each item goes into the cache of its own `type`. */
  addItemsToCache(_kind: string, items: readonly StoreItem[]): void {
    this.caches.addItems(items);
  }

  removeItemsFromCache(kind: string, ids: readonly string[] | Readonly<IdMap>): void {
    this.caches.getCache(kind)?.removeItems(Array.isArray(ids) ? ids : Object.keys(ids));
  }

  clearCache(): void {
    this.isCurrent = this.generations.next();
    this.caches.clearAll();
    this.register.clear();
  }
}

export const Archive = new ArchiveClass();
