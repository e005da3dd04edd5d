import type { EventBus } from '~/kernel/base/EventBus';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import type { EventWith } from '~/vocabulary/eventTable';
import type { IdMap } from '~/vocabulary/payloads';
import type { Descendant, SubExtraInfoCache } from './SubExtraInfoCache';

type ChangeEvent = EventWith<Descendant | undefined>;
type RemovalEvent = EventWith<Readonly<IdMap>>;

const CLEANING_EVENTS = [
  CalverinEvents.onLogout,
  PurgeCacheEvents.onBeforePurge,
  PurgeCacheEvents.pleaseDropCollection,
];

/** What is known offline about the descendants of one type of entity. */
export abstract class ExtraInfoCache<Info> {
  private subCaches: readonly SubExtraInfoCache[] = [];

  constructor(
    protected readonly bus: EventBus,
    removedEvent: RemovalEvent,
  ) {
    bus.on(removedEvent, (removed) => Object.keys(removed).forEach((id) => this.deleteFromCaches(id)));
    bus.on(CLEANING_EVENTS, () => this.clear());
  }

  abstract createExtraInfo(id: string, includeChild: boolean): Info | Promise<Info>;

  /** The summaries that can be made from memory, and the ids of the others. */
  async getByIds(ids: readonly string[], includeChild: boolean): Promise<[found: Info[], missing: string[]]> {
    const found: Info[] = [];
    const missing: string[] = [];
    for (const id of new Set(ids)) {
      if (this.hasExtraInfo(id)) found.push(await this.createExtraInfo(id, includeChild));
      else missing.push(id);
    }
    return [found, missing];
  }

  clear(): void {
    for (const cache of this.subCaches) cache.clear();
  }

  protected initCaches(...subCaches: readonly SubExtraInfoCache[]): void {
    this.subCaches = subCaches;
  }

  protected follow(
    cache: SubExtraInfoCache,
    changed: ChangeEvent | readonly ChangeEvent[],
    removed: RemovalEvent,
  ): void {
    this.bus.on(changed, (item) => {
      if (item?.ancestry) cache.update(item);
    });
    this.bus.on(removed, (ids) => Object.keys(ids).forEach((id) => cache.deleteValue(id)));
  }

  private deleteFromCaches(parentId: string): void {
    for (const cache of this.subCaches) cache.delete(parentId);
  }

  /** While a parent is being read, some of its lists are still missing. */
  private hasExtraInfo(id: string): boolean {
    return this.subCaches.every((cache) => cache.hasItem(id));
  }
}
