import isEqual from 'fast-deep-equal';
import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { awaitStoreUpdate } from '~/kernel/ports/awaitStoreUpdate';
import { isRestoreMode } from '~/kernel/ports/isRestoreMode';
import { ParentRelations } from '~/kernel/values/objects/ParentRelations';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import type { RestService } from '~/server/rest/RestService';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { AppStoreModeEvents } from '~/vocabulary/events/AppStoreModeEvents';
import { BackgroundDownloaderEvents } from '~/vocabulary/events/BackgroundDownloaderEvents';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { DatabaseEvents } from '~/vocabulary/events/DatabaseEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { findGrantEvent, PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { CommandType } from '~/vocabulary/CommandType';
import type { EventArgs, RaisableEvent } from '~/vocabulary/eventTable';
import { SyncServiceEvents } from '~/vocabulary/events/SyncServiceEvents';
import { EventType } from '~/vocabulary/EventType';
import { findObjectType, ObjectType } from '~/vocabulary/ObjectType';
import { SyncServiceName } from '~/vocabulary/SyncServiceName';
import type { AbstractContext } from '../core/AbstractContext';
import type { PlainItem } from '../core/entity/PlainItem';
import type { CommandDto } from '../queue/CommandDto';
import type { CommandQueue } from '../queue/CommandQueue';
import { keepUnsent } from '../queue/keepUnsent';
import type { UnsentChanges } from '../queue/UnsentChanges';
import { AsyncLoader, type LoaderOptions } from './AsyncLoader';
import type { DatabaseService } from './DatabaseService';
import { findRightsChanges, type RightsChange } from './findRightsChanges';
import type { LoadTarget } from './EntityLoader';
import { loadBranches } from './loadBranches';
import { LoadedRows } from './LoadedRows';
import type { LocalCopy, UnsentUpdates } from './LocalCopy';
import type { ParsedEvent } from './ParsedEvent';
import { type BranchMove, type LoadOrder, planEventWrites, type TypeWrites } from './planEventWrites';
import type { SyncProgressChecker } from './SyncProgressChecker';
import { SyncProgressUtils } from './SyncProgressUtils';

export interface CopyParts extends LoaderOptions {
  service: DatabaseService;
  unsent: Pick<UnsentChanges, 'writeRows'>;
  commandQueue: Pick<CommandQueue, 'confirm' | 'getUnsentUpdates'>;
  checker: SyncProgressChecker;
  /** Whether the user may read all items of the type below the path. */
  mayRead: (type: string, path: string) => boolean;
  name?: SyncServiceName;
}

const RELOAD_MS = 300;
/** New rights start a download only when the screens have taken them over. */
const GRANT_MS = 2000;
const REFUSAL_MS = 1000;

const logger = makeLogger('database copy');

/** Present if the event tells that a task was pinned to a plan or taken off it, or that its pin was dragged. */
const getPinPlace = ({ context, eventType, data }: ParsedEvent) =>
  context === ObjectType.TASK && eventType === EventType.UPDATE ? (data as PlainItem).ancestry : undefined;

const getIds = (items: readonly PlainItem[]) => items.map(({ id }) => id);

/**
 * Keeps the entities of one server in the phone's database, and lets their contexts read from there once a type is
 * complete.
 */
export class DatabaseCopy implements LocalCopy, LoadTarget {
  private readonly contexts: ReadonlyMap<string, AbstractContext>;
  private readonly loader: AsyncLoader;
  private readonly rows = new LoadedRows();
  private readonly bus: EventBus;
  private readonly name: SyncServiceName;
  /** The items of which the server has refused a change, or may have stored another one, as type and id. */
  private readonly refused = new Set<string>();
  /** The items that the user has removed and the server has kept, as type and id. Lists have to show them again. */
  private readonly returning = new Set<string>();

  constructor(
    contexts: readonly AbstractContext[],
    restService: Pick<RestService, 'get'>,
    private readonly parts: CopyParts,
  ) {
    const { name = SyncServiceName.DEFAULT, bus = Broadcast, checker } = parts;
    this.name = name;
    this.bus = bus;
    this.contexts = new Map(contexts.map((context) => [context.name, context]));
    this.loader = new AsyncLoader(contexts, restService, this, checker, name, parts);
    this.follow();
  }

  start(prepare: () => Promise<unknown>): void {
    this.loader.prepare = prepare;
    this.switchModes();
    this.loader.startLoading();
  }

  renew(): Promise<void> {
    setTimeout(() => this.loader.startLoading(), RELOAD_MS);
    return this.loader.renewLoaders();
  }

  isComplete(): boolean {
    return this.loader.isAllUploaded();
  }

  /** Nothing waits to be loaded, such as what was restored while there was no connection. */
  isCurrent(): boolean {
    return this.isComplete() && this.loader.isQueueEmpty();
  }

  /** The types that the phone cannot show without the server. */
  getMissingTypes(): string[] {
    return this.loader.getMissingTypes();
  }

  /** Downloads these types again: an update of the app has dropped their tables. */
  reloadContexts(names: readonly string[]): void {
    for (const name of names) this.contexts.get(name)?.toOnlineMode();
    this.loader.resetLoaders(names);
  }

  async write(events: readonly ParsedEvent[], isReplay: boolean): Promise<void> {
    const { service, commandQueue } = this.parts;
    for (const { data } of events) commandQueue.confirm(data as PlainItem);
    const served = events.filter(({ context }) => this.isKept(context));
    if (!served.length) return;
    const work = SyncProgressUtils.generateUniqName(this.name, 'after offline events');
    const isBatch = isReplay && served.length > 1;
    if (isBatch) this.parts.checker.onSyncStart(work);
    try {
      const rights = await findRightsChanges(served, (ids) => service.readByIds(ObjectType.PERMISSION, ids));
      const pinned = served.filter(getPinPlace).map(({ data }) => (data as PlainItem).id);
      const { types, moves, loads } = planEventWrites(await this.findMoves(served, pinned), (type) =>
        this.contexts.get(type)!.isArchiveable(),
      );
      await this.rows.writeEvent(async () => {
        const unsent = await this.getUnsentUpdates();
        for (const [type, writes] of types) await this.writeChanges(type, writes, unsent);
        // The loads also bring what lies in a moved project, but they last long on a weak line. If the app were killed
        // meanwhile, the project would seem to be empty.
        if (moves.length) await service.moveBranches(moves);
        // The same message may bring comments of these tasks, still with the former path.
        if (pinned.length) await service.moveBelow(ObjectType.TASK, await service.readByIds(ObjectType.TASK, pinned));
        for (const [type, { removed }] of types) await service.deleteItems(type, [...removed.values()]);
        for (const { id, name } of types.get(ObjectType.ORGANIZATION)?.changed.values() ?? []) {
          if (name && this.isKept(ObjectType.USER)) await service.renameOrganization(id, name as string);
        }
      });
      await this.showMoves(moves, served);
      for (const each of rights) {
        if (each.lost.length) this.checkRights(each);
        // The app may have started with the new rights. `PermissionCollection` does not know then that they are new to
        // the phone.
        if (isReplay && each.gained.length) this.raise(findGrantEvent(each.path), each.gained, each.path);
      }
      await this.load(loads);
    } finally {
      if (isBatch) setTimeout(() => this.parts.checker.onSyncDone(work), served.some(isForMe) ? GRANT_MS : 0);
    }
  }

  store(type: string, ask: () => PromiseLike<PlainItem[]>, ids?: readonly string[]): Promise<PlainItem[]> {
    const { service, unsent } = this.parts;
    return this.rows.load(ask, async (items) => {
      const answered = new Set(items.map(({ id }) => id));
      const former = ids && ParentRelations.isFlat(type) ? await service.readByIds(type, ids) : [];
      const rows = new Map(former.map((row) => [row.id, row]));
      const missing = (ids ?? []).filter((id) => !answered.has(id)).map((id) => rows.get(id) ?? { id });
      await service.deleteItems(type, missing);
      const isMoved = ({ id, ancestry }: PlainItem) => rows.has(id) && rows.get(id)!.ancestry !== ancestry;
      await service.moveBelow(type, items.filter(isMoved));
      const isWritten = !items.length || (await service.replace(type, items)) > 0;
      // Without a row, the type must not count as complete: its lists would be empty even with a connection.
      if (!isWritten && (await service.isEmpty(type))) throw new Error(`no row of ${type} could be written`);
      await unsent.writeRows(type);
    });
  }

  async renewRows(type: string, ask: () => PromiseLike<PlainItem[]>): Promise<PlainItem[]> {
    const { service } = this.parts;
    const former = new Map<string, PlainItem>();
    const askAndRead = async () => {
      const items = await ask();
      for (const row of await service.readByIds(type, getIds(items))) former.set(row.id, row);
      return items;
    };
    const items = await this.store(type, askAndRead);
    // Read again, since events that came meanwhile are newer than the answer.
    const changed = (await service.readByIds(type, getIds(items))).filter((row) => !isEqual(row, former.get(row.id)));
    this.showChanged(type, changed, former);
    return items;
  }

  async findStored(type: string, path: string): Promise<string[]> {
    const unsent = await this.findCreatedIds();
    return (await this.parts.service.findIdsByPath(type, path)).filter((id) => !unsent.has(id));
  }

  async addPresentPaths(paths: readonly string[]): Promise<string[]> {
    const { service } = this.parts;
    const all = new Set(paths);
    const parents = paths.map((path) => PathUtils.getLastPathChunk(path));
    for (const type of new Set(parents.map((parent) => findObjectType(parent.type ?? '')))) {
      if (!type || !this.isKept(type)) continue;
      const ids = parents.flatMap(({ id }) => id ?? []);
      for (const row of await service.readByIds(type, ids)) all.add(PathUtils.getEntityPath({ ...row, type }));
    }
    return [...all];
  }

  /**
   * Call it before the tables are emptied: an app that is killed in between must not take empty tables for complete
   * ones.
   */
  forget(): void {
    for (const context of this.contexts.values()) context.toOnlineMode();
    this.rows.forget();
    this.loader.resetSyncState();
    this.parts.checker.reset();
  }

  async reset(): Promise<void> {
    this.forget();
    if (!(await this.parts.service.cleanDatabase())) logger.error('the database could not be emptied');
    // A user who logs in meanwhile starts the download, and some of it has just been removed as well.
    this.forget();
    setTimeout(() => this.loader.startLoading(), RELOAD_MS);
  }

  getUnsentUpdates(): Promise<UnsentUpdates> {
    return this.parts.commandQueue.getUnsentUpdates();
  }

  getAllCommands(): Promise<CommandDto[]> {
    return this.parts.service.getAllCommands();
  }

  private follow(): void {
    const { bus, loader } = this;
    const { onLoadStart, onLoadDone, onLoadByIds, onLoadByPath } = BackgroundDownloaderEvents;
    bus.on(onLoadStart, (type) => {
      if (!loader.isContextLoaded(type)) this.contexts.get(type)?.toOnlineMode();
    });
    bus.on([onLoadDone, AppStoreModeEvents.onSet], () => this.switchModes());
    // First, since lists are read again on the same event.
    bus.on(OnlineCheckEvents.changed, () => this.switchModes(), undefined, true);
    // The copies of both servers raise these events on one bus.
    const isOwn = (type: string) => this.contexts.has(type);
    bus.on([onLoadByIds, onLoadByPath], (type, rows) => {
      if (!isOwn(type)) return;
      // After a move, the caches were emptied when its event came. They may have been filled again with the rows of
      // before since.
      this.raise(SyncServiceEvents.parentWasMoved, [type]);
      this.showTogether(type, rows);
    });
    bus.on(onLoadByIds, (type, rows, ids) => {
      if (!isOwn(type)) return;
      this.showStored(type, rows as readonly PlainItem[], ids ?? []).catch((error: unknown) =>
        logger.error('what was loaded could not be shown', type, error),
      );
    });
    bus.on(CommandQueueEvents.notRemoved, (id, type) => void this.returning.add(`${type} ${id}`));
    bus.on([CommandQueueEvents.noAccess, CommandQueueEvents.unconfirmed], (id, type) => {
      if (!this.isKept(type!)) return;
      this.refused.add(`${type} ${id}`);
      // A refused command is removed meanwhile. It would be laid over the answer.
      void loader.loadByIds(type!, [id], REFUSAL_MS);
    });
    const { onPersonalAccessGrantedToContexts, onAccessGrantedToContexts } = PermissionEvents;
    bus.on([onPersonalAccessGrantedToContexts, onAccessGrantedToContexts], (types, path) =>
      this.loadOpened(types, path),
    );
  }

  /**
   * The present rows stay in use meanwhile: the connection may soon go again, and a phone that lacks a needed type is
   * locked then.
   */
  private loadOpened(types: readonly string[], path: string): void {
    if (path !== '/') {
      if (path && this.name === SyncServiceName.DEFAULT) void this.loadGranted(types, path);
      return;
    }
    void this.loader.renewLoaders(this.listOpened(types));
    this.loader.startLoading();
  }

  private async loadGranted(types: readonly string[], path: string): Promise<void> {
    const work = SyncProgressUtils.generateUniqName(this.name, path);
    this.parts.checker.onSyncStart(work);
    // All at once, so that an app that is ended meanwhile finds them in its queue. The loads still follow each other.
    const loads = this.listOpened(types).map((type) => this.loader.loadByPath(type, path));
    const projectId = PathUtils.getLastIdByType(path, ObjectType.PROJECT);
    if (projectId) loads.push(this.loader.loadByIds(ObjectType.PROJECT, [projectId]));
    await Promise.all(loads);
    this.parts.checker.onSyncDone(work);
  }

  /** Some policies only have the beginning of a type's name. */
  private listReadable(subjects: readonly string[]): string[] {
    return [...this.contexts.keys()].filter((type) => subjects.some((subject) => type.startsWith(subject)));
  }

  /**
   * Also lists what lies below these types: when the right to read tasks went, their comments, files and stars were
   * removed as well.
   */
  private listOpened(subjects: readonly string[]): string[] {
    const types = this.listReadable(subjects);
    return [...new Set([...types, ...types.filter(ParentRelations.isFlat).flatMap(ParentRelations.getChildrenTypes)])];
  }

  /** Another permission may still let the user read it, so the server is asked. Nothing waits for that. */
  private checkRights({ path, lost }: RightsChange): void {
    const named = this.listReadable(lost);
    for (const [type, { fields }] of this.contexts) {
      const isAffected = path === '/' ? named.includes(type) : 'ancestry' in fields;
      if (isAffected && this.isKept(type)) void this.loader.checkByPath(type, path);
    }
  }

  private async load(orders: readonly LoadOrder[]): Promise<void> {
    const { loader, bus } = this;
    const listBy = (wanted: LoadOrder['by']) => orders.filter(({ by }) => by === wanted);
    const given = new Set<string>();
    const note = (_type: string, items: readonly { id: string }[]) => {
      for (const { id } of items) given.add(id);
    };
    const { onLoadByIds, onLoadByPath } = BackgroundDownloaderEvents;
    bus.on([onLoadByIds, onLoadByPath], note);
    try {
      for (const { type, values } of listBy('id')) await loader.loadByIds(type, [...values]);
      for (const { type, values } of listBy('parent')) await loader.loadByPath(type, [...values]);
      await loadBranches(listBy('path'), loader, this.parts.mayRead, bus);
    } finally {
      bus.off([onLoadByIds, onLoadByPath], note);
    }
    const moved = listBy('moved path');
    if (moved.length) for (const id of await this.findCreatedIds()) given.add(id);
    for (const { type, values } of moved) {
      if (!this.contexts.get(type)?.withOffline()) continue;
      const paths = [...values];
      const stored = await this.parts.service.findBelow(type, paths);
      // Most moves change no right. The server need not give everything a second time then.
      const hidden = stored.filter(({ id }) => !given.has(id));
      for (const path of paths)
        if (hidden.some(({ ancestry }) => ancestry.startsWith(path))) await loader.checkByPath(type, path);
    }
  }

  /** The items that the server does not have yet. */
  private async findCreatedIds(): Promise<Set<string>> {
    const commands = await this.parts.service.getAllCommands();
    return new Set(commands.flatMap(({ action, entityId }) => (action === CommandType.CREATE ? entityId : [])));
  }

  /**
   * A task is moved by an update when it is pinned to a plan. Each drag of its pin tells the place as well. Unlike a
   * real one, such a move may also concern a task that the user could not read before.
   */
  private async findMoves(events: readonly ParsedEvent[], pinned: readonly string[]): Promise<readonly ParsedEvent[]> {
    if (!pinned.length) return events;
    const rows = await this.parts.service.readByIds(ObjectType.TASK, pinned);
    const places = new Map(rows.map(({ id, ancestry }) => [id, ancestry]));
    return events.map((event) => {
      const place = getPinPlace(event);
      const isMoved = place && place !== places.get((event.data as PlainItem).id);
      return isMoved ? { ...event, eventType: EventType.MOVE } : event;
    });
  }

  /** Only the server has archived items. Without a network, a phone shows what it has. */
  private switchModes(): void {
    const needsServer = isRestoreMode() && OnlineCheck.isOnline();
    for (const [name, context] of this.contexts) {
      if (!needsServer && this.loader.isContextLoaded(name)) context.toOfflineMode();
      else context.toOnlineMode();
    }
  }

  private isKept(type: string): boolean {
    const context = this.contexts.get(type);
    return Boolean(context?.withOffline() && context.hasPermission());
  }

  private async writeChanges(type: string, { created, changed }: TypeWrites, unsent: UnsentUpdates): Promise<void> {
    const { service } = this.parts;
    // The changes alone would make a row without a place. Such an item comes whole, with its page or its load.
    const partial =
      'ancestry' in this.contexts.get(type)!.fields ? [...changed.keys()].filter((id) => !created.has(id)) : [];
    const known = new Set((partial.length ? await service.readByIds(type, partial) : []).map(({ id }) => id));
    const unknown = new Set(partial.filter((id) => !known.has(id)));
    await service.create(
      type,
      [...changed.values()].filter(({ id }) => !unknown.has(id)).map((item) => keepUnsent(item, unsent.get(item.id))),
    );
  }

  /** Takes off the screens what the server does not give any more, and refused changes. */
  private async showStored(type: string, rows: readonly PlainItem[], ids: readonly string[]): Promise<void> {
    const given = new Set(rows.map(({ id }) => id));
    const refused = ids.filter((id) => this.refused.delete(`${type} ${id}`));
    const gone = ids.filter((id) => !given.has(id));
    if (gone.length) this.raise(DatabaseEvents.dbLocalDeleted, { context: type, data: gone });
    if (!refused.length) return;
    // Unlike the answer, the row has what the user has entered since.
    const stored = await this.parts.service.readByIds(type, refused);
    const { dbLocalCreated, dbLocalUpdated } = DatabaseEvents;
    for (const row of stored) {
      const event = this.returning.delete(`${type} ${row.id}`) ? dbLocalCreated : dbLocalUpdated;
      this.raise(event, { context: type, data: this.fillUp(type, row) });
    }
    if (!ParentRelations.isFlat(type)) return;
    // A plan that was archived has taken the comments and files of a task with it, if the user had just pinned the task
    // there.
    const paths = stored.map((row) => PathUtils.getEntityPath({ ...row, type }));
    for (const child of ParentRelations.getChildrenTypes(type)) void this.loader.loadByPath(child, paths);
  }

  /** The caches also hold former rows of types that have no local events. */
  private showChanged(type: string, rows: readonly PlainItem[], former: ReadonlyMap<string, PlainItem>): void {
    if (!rows.length) return;
    this.raise(SyncServiceEvents.parentWasMoved, [type]);
    this.showTogether(type, rows);
    const { dbLocalCreated, dbLocalUpdated } = DatabaseEvents;
    for (const row of rows) {
      const data = this.fillUp(type, row);
      this.raise(former.has(row.id) ? dbLocalUpdated : dbLocalCreated, { context: type, data });
    }
  }

  /**
   * Tells the screens of moves before the loads begin. All events are announced after the loads, and until then the
   * screens would look below the former paths.
   */
  private async showMoves(moves: readonly BranchMove[], events: readonly ParsedEvent[]): Promise<void> {
    if (!moves.length) return;
    await awaitStoreUpdate();
    // A right names the path of its project. Without these changes, whoever has no other rights would be refused at the
    // new place.
    for (const { context, eventType, data } of events) {
      const isChangedRight = context === ObjectType.PERMISSION && eventType === EventType.UPDATE;
      if (isChangedRight) this.raise(PermissionEvents.onUpdated, data as PlainItem, eventType);
    }
    for (const type of new Set(moves.map((move) => move.type))) {
      const ids = moves.filter((move) => move.type === type).map(({ to }) => PathUtils.getLastIdByType(to, type)!);
      const event = this.contexts.get(type)!.domainEventNames()[EventType.MOVE];
      for (const { id, ancestry } of event ? await this.parts.service.readByIds(type, ids) : []) {
        this.raise<[never]>(event!, { id, type, ancestry } as never);
      }
      this.raise(SyncServiceEvents.parentWasMoved, ParentRelations.getDescendantTypes(type));
    }
  }

  private showTogether(type: string, rows: readonly { id: string }[]): void {
    const event = this.contexts.get(type)?.domainEventNames().BULK_UPDATE;
    if (event) this.raise<[never]>(event, rows as never);
  }

  /** The caches merge what they hear, and would keep a former value in a field that is empty now. */
  private fillUp(type: string, row: PlainItem): PlainItem {
    const fields = Object.entries(this.contexts.get(type)!.fields).filter(([, { only }]) => only !== 'entity');
    const emptied = Object.fromEntries(fields.map(([name]) => [name, null]));
    const values = Object.fromEntries(Object.entries(row).filter(([, value]) => value !== ''));
    return { ...emptied, ...values, id: row.id, type };
  }

  private raise<Args extends EventArgs>(event: RaisableEvent<Args>, ...args: NoInfer<Args>): void {
    try {
      this.bus.trig<Args>(event, ...args);
    } catch (error) {
      logger.error(`a listener of ${event} has failed`, error);
    }
  }
}

function isForMe({ context, data }: ParsedEvent): boolean {
  if (context !== ObjectType.ASSIGNMENT) return false;
  const { addedUserIds, removedUserIds } = data as PlainItem;
  return [addedUserIds, removedUserIds].some((ids) => Array.isArray(ids) && ids.includes(CurrentUser.getUserId()));
}
