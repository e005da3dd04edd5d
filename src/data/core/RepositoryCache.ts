import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { AssignmentEvents } from '~/vocabulary/events/entities/AssignmentEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { SyncServiceEvents } from '~/vocabulary/events/SyncServiceEvents';
import { isItemChanges } from '~/vocabulary/payloads';
import type { ItemUpdate, RemovalEvent, UpdateEvent } from './AbstractContext';
import type { PlainItem } from './entity/PlainItem';

/** After these events the user may have access to different items. */
const CLEANING_EVENTS = [
  PurgeCacheEvents.onBeforePurge,
  PurgeCacheEvents.pleaseDropCollection,
  CalverinEvents.onLogout,
  PermissionEvents.onUpdated,
  PermissionEvents.onDeleted,
  AssignmentEvents.onUpdatedForMe,
  AssignmentEvents.onDeletedForMe,
];
const CLEANING_BY_TYPE_EVENTS = [
  SyncServiceEvents.parentWasMoved,
  SyncServiceEvents.parentWasRemoved,
  PermissionEvents.onAccessRevokedToContexts,
];

export interface CacheEvents {
  update: readonly UpdateEvent[];
  remove: readonly RemovalEvent[];
}

/** The items that a repository has read, kept current by the type's events. */
export class RepositoryCache {
  protected readonly items = new Map<string, PlainItem>();
  /**
   * For each read under way, the ids that events have changed since it began: its answer may be older than they are.
   */
  private readonly reads = new Set<Set<string>>();

  constructor(
    { update, remove }: CacheEvents,
    private readonly contextName: string,
    bus: EventBus = Broadcast,
  ) {
    // Subscribed first, so that a listener that reads the item gets the updated one.
    bus.on(update, (changes) => this.updateInCache(changes), undefined, true);
    bus.on(remove, (removed) => this.removeByMap(removed), undefined, true);
    bus.on(CLEANING_EVENTS, () => this.cleanCache());
    bus.on(CLEANING_BY_TYPE_EVENTS, (names) => this.cleanByContextList(names));
  }

  add(items: PlainItem | readonly PlainItem[]): void {
    for (const item of [items].flat() as PlainItem[]) this.items.set(item.id, item);
  }

  /** Stores the answer of a read, unless the cache was emptied meanwhile: another user may have logged in. */
  async addFrom(read: Promise<PlainItem[]>): Promise<PlainItem[]> {
    const changed = new Set<string>();
    this.reads.add(changed);
    try {
      const items = await read;
      if (this.reads.has(changed)) this.add(items.filter(({ id }) => !changed.has(id)));
      return items;
    } finally {
      this.reads.delete(changed);
    }
  }

  getById(id: string): PlainItem | undefined {
    return this.items.get(id);
  }

  /** The stored items in the order in which they were read, and the ids of the others. */
  getByIds(ids: readonly string[]): [stored: PlainItem[], missing: string[]] {
    const wanted = new Set(ids);
    const stored = [...this.items.values()].filter(({ id }) => wanted.delete(id));
    return [stored, [...wanted]];
  }

  updateInCache(changes?: ItemUpdate): void {
    if (!isItemChanges(changes)) return;
    this.noteChange(changes.id);
    const stored = this.items.get(changes.id);
    if (!stored) return;
    const { archivedDate, ...rest } = stored;
    const isRestored = Boolean(changes.restoredDate && archivedDate);
    this.items.set(changes.id, { ...(isRestored ? (rest as PlainItem) : stored), ...changes });
  }

  removeFromCache(ids: readonly string[]): void {
    for (const id of ids) {
      this.noteChange(id);
      this.items.delete(id);
    }
  }

  removeByMap(removed?: Readonly<Record<string, unknown>> | null): void {
    this.removeFromCache(Object.keys(removed ?? {}));
  }

  cleanCache(): void {
    this.items.clear();
    this.reads.clear();
  }

  cleanByContextList(names?: readonly string[] | null): void {
    if (names?.includes(this.contextName)) this.cleanCache();
  }

  private noteChange(id: string): void {
    for (const changed of this.reads) changed.add(id);
  }
}
