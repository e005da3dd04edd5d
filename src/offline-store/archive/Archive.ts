import { Broadcast } from '~/kernel/base/Broadcast';
import { latestOnly } from '~/kernel/values/latestOnly';
import { AppStoreModeEvents } from '~/vocabulary/events/AppStoreModeEvents';
import { CalverinEvents } from '~/vocabulary/events/CalverinEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { IdMap } from '~/vocabulary/payloads';
import type { StoreItem } from '../storage/StoreItem';
import { AppStore } from '../store/AppStore';
import type { ArchiveRequest } from '../store/DataProcessor';
import { ArchiveCacheController } from './ArchiveCacheController';
import { ArchiveDataFetcher } from './ArchiveDataFetcher';
import { ArchiveRequestRegister } from './ArchiveRequestRegister';

type OnLoaded = (isFailed: boolean, items: StoreItem[]) => void;

/** Archived items, fetched when somebody asks for them and kept in memory. */
export class ArchiveClass {
  private readonly caches = new ArchiveCacheController();
  private readonly register = new ArchiveRequestRegister();
  private readonly fillings = latestOnly();
  /** An answer that was asked for before the cache was emptied may be a former user's. */
  private isCurrent = this.fillings.next();

  constructor(private readonly fetcher: Pick<ArchiveDataFetcher, 'getData'> = new ArchiveDataFetcher()) {}

  install(bus = Broadcast, isRestoreMode = AppStore.isRestoreMode): void {
    bus.on([CalverinEvents.onLogout, PurgeCacheEvents.onBeforePurge], () => this.clearCache());
    let wasShown = isRestoreMode();
    const followMode = () => {
      // Changes reach the cache only while it is shown.
      if (!wasShown) this.clearCache();
      wasShown = isRestoreMode();
    };
    // In front of all who ask again on this event.
    bus.on(AppStoreModeEvents.onSet, followMode, undefined, true);
  }

  /** Answers with what the cache holds, after a failure too. */
  getData(query: ArchiveRequest, onLoaded: OnLoaded | undefined = query.onLoaded): void {
    this.loadIfNotInCache(query, (isFailed) => onLoaded?.(isFailed, this.getCachedData(query)));
  }

  loadIfNotInCache(query: ArchiveRequest, onLoaded: (isFailed: boolean) => void): void {
    if (this.register.wasRequested(query)) onLoaded(false);
    else this.loadData(query, onLoaded);
  }

  /** Always asks the server, and answers with its records. */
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

  /** Without a word about kinds that are never archived: walks try them all. */
  getCachedChildren(parentId: string, kind: string): StoreItem[] {
    return this.caches.caches.get(kind)?.items.childrenOf(parentId) ?? [];
  }

  walkInCachedData({ type, onItem }: { type: string; onItem: (item: StoreItem) => unknown }): void {
    for (const item of this.caches.caches.get(type)?.getAll() ?? []) onItem(item);
  }

  addItemToCache(kind: string, item: StoreItem): void {
    this.caches.addItemsOfType(kind, [item]);
  }

  /** Each into the cache of its own type. */
  addItemsToCache(_kind: string, items: readonly StoreItem[]): void {
    this.caches.addItems(items);
  }

  removeItemsFromCache(kind: string, ids: readonly string[] | Readonly<IdMap>): void {
    this.caches.getCache(kind)?.removeItems(Array.isArray(ids) ? ids : Object.keys(ids));
  }

  clearCache(): void {
    this.isCurrent = this.fillings.next();
    this.caches.clearAll();
    this.register.clear();
  }
}

export const Archive = new ArchiveClass();
