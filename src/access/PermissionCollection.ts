import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { KeyedCollection } from '~/kernel/collections/KeyedCollection';
import { debounce } from '~/kernel/values/debounce';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { CurrentUser } from '~/server/session/CurrentUser';
import { PermissionUtils } from '~/data/core/PermissionUtils';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { EventType } from '~/vocabulary/EventType';
import { type AssignmentChanges, AssignmentEvents } from '~/vocabulary/events/entities/AssignmentEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { findGrantEvent, PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import type { RaisableEvent } from '~/vocabulary/eventTable';
import { isItemChanges } from '~/vocabulary/payloads';

/** Policies that hold for the entity with this path and for all below it; "/" means everywhere. */
export interface PermissionRecord {
  id: string;
  path?: string | null;
  policy?: readonly string[] | null;
  /** The role through which it was granted. */
  roleId?: string | null;
}

type Waiter = (isFailed: boolean) => void;

const GRANT_DELAY_MS = 100;
/** Nothing works without rights, so a failed load is retried: first after this pause, then after longer ones. */
const FIRST_PAUSE_MS = 1000;
const LONGEST_PAUSE_MS = 60_000;
/** Lists check the same paths repeatedly, so results are cached. The cache is cleared at this size. */
const MOST_REMEMBERED_PATHS = 2000;

const logger = makeLogger('permissions-collection');

/** The rights of the current user, for every access check. */
export class PermissionCollectionClass {
  isLoaded = false;
  private readonly permissions = new KeyedCollection<PermissionRecord>();
  private readonly policiesByPath = new Map<string, ReadonlySet<string>>();
  /** The permissions whose creation was announced during this run of the app. */
  private readonly created = new Set<string>();
  private readonly loads = latestOnly();
  private readonly startLoad = debounce(() => this.load());
  private waiters: Waiter[] = [];
  /** The last load has failed, and no new one has been requested. */
  private isFailed = false;
  private failures = 0;
  private retry: ReturnType<typeof setTimeout> | undefined;
  /** Rights have changed since the running load sent its request, so its response could restore a revoked right. */
  private isOutdated = false;
  private permissionQuery: { getAll(): Promise<readonly PermissionRecord[]> } | undefined;

  constructor(
    private readonly bus: EventBus = Broadcast,
    private readonly user: Pick<typeof CurrentUser, 'getUserId' | 'isLoggedIn'> = CurrentUser,
    private readonly awaitStart: () => Promise<void> = awaitStartContexts,
  ) {}

  install(): void {
    this.bus.on(CalverinEvents.onLogin, () => this.loadPermissions());
    this.bus.on(CalverinEvents.onLogout, () => this.clear());
    this.bus.on(OnlineCheckEvents.online, () => {
      if (this.isFailed && this.user.isLoggedIn()) this.loadPermissions();
    });
    this.bus.on(PermissionEvents.onUpdated, (change, eventType) => {
      if (!change?.id) return;
      const isEarly = eventType === EventType.CREATE && this.forgetEarly(change.id);
      this.change(change, isEarly);
    });
    this.bus.on(PermissionEvents.onDeleted, (removed) => {
      if (removed) this.remove(typeof removed.id === 'string' ? [removed.id] : Object.keys(removed));
    });
    this.bus.on(AssignmentEvents.onUpdated, (change) => {
      const userId = this.user.getUserId();
      if (isItemChanges(change) && userId && change.removedUserIds?.includes(userId)) this.leaveRole(change);
    });
  }

  /** The permission context hands over its query as soon as it is made. */
  applyQuery(query: NonNullable<typeof this.permissionQuery>): void {
    this.permissionQuery = query;
  }

  loadPermissions(): void {
    this.stopRetrying();
    this.isFailed = false;
    this.startLoad();
  }

  getByPath(path: string | null | undefined): PermissionRecord[] {
    return this.permissions.getByPredicate((one) => one.path && PathUtils.isContainPath(path, one.path));
  }

  getResultPolicyByPath(path: string): ReadonlySet<string> {
    let policies = this.policiesByPath.get(path);
    if (!policies) {
      if (this.policiesByPath.size >= MOST_REMEMBERED_PATHS) this.policiesByPath.clear();
      policies = new Set(this.getByPath(path).flatMap(({ policy }) => policy ?? []));
      this.policiesByPath.set(path, policies);
    }
    return policies;
  }

  /** Calls back once, as soon as it is known whether the rights could be loaded. */
  waitLoadPermissions(callback: Waiter): void {
    if (this.isLoaded || this.isFailed) callback(!this.isLoaded);
    else this.waiters.push(callback);
  }

  clear(): void {
    this.stopRetrying();
    this.startLoad.stop();
    this.loads.drop();
    this.isLoaded = this.isFailed = false;
    this.permissions.clear();
    this.settle(PermissionEvents._onReady, false);
  }

  private async load(): Promise<void> {
    const isNewest = this.loads.next();
    logger.log(`isLoaded: ${this.isLoaded}`);
    try {
      await this.awaitStart();
      logger.log('start load permissions');
      if (!this.permissionQuery) throw new Error('permissionQuery is not initialized');
      let permissions: readonly PermissionRecord[];
      do {
        this.isOutdated = false;
        permissions = await this.permissionQuery.getAll();
        if (!isNewest()) return;
      } while (this.isOutdated);
      this.permissions.setList(permissions);
    } catch (failure) {
      if (isNewest()) this.onLoadFailed(failure);
      return;
    }
    this.stopRetrying();
    this.isLoaded = true;
    this.isFailed = false;
    logger.log('permissions loaded');
    this.settle(PermissionEvents._onReady, false);
  }

  private onLoadFailed(failure: unknown): void {
    logger.error('error get permission', failure);
    const pauseMs = Math.min(FIRST_PAUSE_MS * 2 ** this.failures++, LONGEST_PAUSE_MS);
    this.retry = setTimeout(() => void this.load(), pauseMs);
    this.isFailed = !this.isLoaded;
    this.settle(PermissionEvents._loadError, true);
  }

  private stopRetrying(): void {
    clearTimeout(this.retry);
    this.failures = 0;
  }

  private settle(event: RaisableEvent, isFailed: boolean): void {
    this.policiesByPath.clear();
    const { waiters } = this;
    this.waiters = [];
    for (const waiter of waiters) waiter(isFailed);
    this.bus.trig(event);
  }

  /**
   * Whether the permission was loaded before its creation was announced. It is removed then, so that `announceGrants`
   * counts it as new: the phone still lacks what it opens.
   */
  private forgetEarly(id: string): boolean {
    // Events that were missed may come twice.
    if (this.created.has(id)) return false;
    this.created.add(id);
    const isEarly = Boolean(this.permissions.get(id));
    this.permissions.delete(id);
    this.policiesByPath.clear();
    return isEarly;
  }

  private change(change: PermissionRecord, isEarly: boolean): void {
    const permission = { ...this.permissions.get(change.id), ...change };
    if (permission.path) this.announceGrants(permission.path, permission.policy ?? [], isEarly);
    this.permissions.add(permission);
    this.noteChange();
  }

  /** Raises an event for the types that the user may newly read, which the phone's offline copy still lacks. */
  private announceGrants(path: string, policies: readonly string[], isEarly: boolean): void {
    // Several permissions may have been loaded before their events. None of these counts as a former right here: types
    // that two of them open would never be announced.
    const earlier = this.getByPath(path).filter(({ id }) => !isEarly || !this.created.has(id));
    const former = PermissionUtils.collectReadPermissionTypes(earlier.flatMap(({ policy }) => policy ?? []));
    const granted = PermissionUtils.collectReadPermissionTypes(policies).filter((type) => !former.includes(type));
    if (!granted.length) return;
    setTimeout(() => this.bus.trig(findGrantEvent(path), granted, path), GRANT_DELAY_MS);
  }

  private remove(ids: readonly string[]): void {
    for (const id of ids) this.permissions.delete(id);
    this.noteChange();
    this.bus.trig(PermissionEvents.onUpdated);
  }

  private noteChange(): void {
    this.isOutdated = true;
    this.policiesByPath.clear();
  }

  private leaveRole({ path, roleId }: AssignmentChanges): void {
    const left = this.permissions.getByPredicate((one) => one.path === path && one.roleId === roleId);
    this.remove(left.map(({ id }) => id));
    this.bus.trig(PermissionEvents.onDeleted);
  }
}

export const PermissionCollection = new PermissionCollectionClass();
