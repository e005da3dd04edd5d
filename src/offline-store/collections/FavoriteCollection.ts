import { Broadcast } from '~/kernel/base/Broadcast';
import { makeLogger } from '~/kernel/base/makeLogger';
import type { Suspend } from '~/kernel/base/Suspend';
import { ThenSuspend } from '~/kernel/base/ThenSuspend';
import { AppConfig } from '~/kernel/config/AppConfig';
import { latestOnly } from '~/kernel/values/latestOnly';
import { AuthorizedHttp } from '~/server/older/AuthorizedHttp';
import type { HttpResult } from '~/server/older/HttpResult';
import { showFailure } from '~/server/rest/failures/showFailure';
import { FavoriteEvents } from '~/vocabulary/events/entities/FavoriteEvents';
import type { RaisableEvent } from '~/vocabulary/eventTable';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PersistedItems } from '../storage/PersistedItems';
import { QueuesStorage } from '../storage/QueuesStorage';
import {
  ChunkStructureLoadingProcessors,
  CollectionClearData,
  CollectionSaveData,
} from '../store/pulls/loadRegistrations';

type IdsByKind = Readonly<Record<string, readonly string[]>>;

/** Both map the id of the marked item to its kind. */
export interface FavoriteChanges {
  update: Record<string, string>;
  remove: Record<string, string>;
}

const PRIORITIES = { [ObjectType.PROJECT]: 5, [ObjectType.PLAN]: 6, [ObjectType.TASK]: 7 };

const logger = makeLogger('favorite');

const urlOf = (kind: string, id: string) => `${AppConfig.server.serviceUrl}/favorite/${kind}/${id}`;

/** The ids of the user's favourite projects, plans and tasks. They change only when the server has agreed. */
export class FavoriteCollectionClass {
  private readonly lists = new Map(
    Object.keys(PRIORITIES).map((kind) => [kind, new PersistedItems<{ id: string }>({ toStored: ({ id }) => id })]),
  );
  private readonly checks = new Map<string, (id: string) => boolean>();
  private readonly generations = latestOnly();
  /** A response to a request sent before the lists were cleared may belong to the previous user. */
  private isCurrent = this.generations.next();

  constructor(
    private readonly bus = Broadcast,
    private readonly http: Pick<typeof AuthorizedHttp, 'post' | 'remove'> = AuthorizedHttp,
  ) {}

  install(): void {
    for (const [kind, priority] of Object.entries(PRIORITIES)) {
      const list = this.lists.get(kind)!;
      const onStarted = (ids: readonly unknown[]) => list.restore((ids as string[]).map((id) => ({ id })));
      list.useStorage(QueuesStorage.createQu(`fav-${kind}`, { priority, max: 30, onStarted }));
    }
    ChunkStructureLoadingProcessors('favorites', ([favorites]) => this.setNewList(favorites));
    CollectionSaveData(() => this.saveDataToStorage());
    CollectionClearData(() => this.clearFavorite());
  }

  /** Registers the check that `cleanRemoved` uses for the favourites of this kind. */
  FavoriteCheckToExistsByType(kind: string, isThere: (id: string) => boolean): void {
    this.checks.set(kind, isThere);
  }

  getFavorite(): Record<string, string[]> {
    return Object.fromEntries([...this.lists].map(([kind, list]) => [kind, Array.from(list, ({ id }) => id)]));
  }

  isExist(id: string, kind: string): boolean {
    return this.lists.get(kind)?.has(id) ?? false;
  }

  getItemById(id: string, kind: string): true | undefined {
    return this.isExist(id, kind) || undefined;
  }

  getTypeById(id: string): string | undefined {
    return [...this.lists.keys()].findLast((kind) => this.isExist(id, kind));
  }

  changeState(id: string, kind: string): Suspend {
    return this.isExist(id, kind) ? this.removeFromFavorite(kind, id) : this.addToFavorite(kind, id);
  }

  addToFavorite(kind: string, id: string): Suspend {
    return this.applyOnSuccess(this.http.post(urlOf(kind, id), {}), FavoriteEvents.onUpdated, () => this.add(kind, id));
  }

  removeFromFavorite(kind: string, id: string): Suspend {
    return this.applyOnSuccess(this.http.remove(urlOf(kind, id)), FavoriteEvents.onDeleted, () =>
      this.remove(kind, id),
    );
  }

  removeById(id: string): void {
    const kind = this.getTypeById(id);
    if (kind) this.removeFromFavorite(kind, id);
  }

  processData({ update, remove }: FavoriteChanges): void {
    const added = Object.entries(update).filter(([id, kind]) => this.add(kind, id));
    if (added.length < Object.keys(update).length) logger.warn('to update map is not empty');
    if (added.length) this.bus.trig(FavoriteEvents.onUpdated);
    const removed = Object.entries(remove).filter(([id, kind]) => this.remove(kind, id));
    if (removed.length) this.bus.trig(FavoriteEvents.onDeleted);
  }

  /** Drops the favourites whose item is gone. Raises no event. */
  cleanRemoved(): void {
    for (const [kind, ids] of Object.entries(this.getFavorite())) {
      const isThere = this.checks.get(kind);
      if (isThere) this.lists.get(kind)!.remove(ids.filter((id) => !isThere(id)));
    }
  }

  setNewList(favorites: IdsByKind = {}): void {
    for (const [kind, list] of this.lists) {
      list.startOver();
      for (const id of favorites[kind] ?? []) list.put({ id });
    }
  }

  saveDataToStorage(): Suspend {
    const flushes = new ThenSuspend();
    for (const list of this.lists.values()) flushes.pushHandler(() => list.flush());
    flushes.runSuspend();
    return flushes.getSuspend();
  }

  /** Also clears the device's storage: the next user must not find them. */
  clearFavorite(): void {
    this.isCurrent = this.generations.next();
    for (const list of this.lists.values()) list.clear();
  }

  private applyOnSuccess(request: Suspend, event: RaisableEvent, change: () => unknown): Suspend {
    const { isCurrent } = this;
    return request
      .done(() => {
        if (!isCurrent()) return;
        change();
        this.bus.trig(event);
      })
      .fail((failure: HttpResult) => showFailure(failure));
  }

  private add(kind: string, id: string): boolean {
    const list = this.lists.get(kind);
    list?.save([list.put({ id })]);
    return Boolean(list);
  }

  private remove(kind: string, id: string): boolean {
    return Boolean(this.lists.get(kind)?.remove([id]).length);
  }
}

export const FavoriteCollection = new FavoriteCollectionClass();
