import { makePauses } from '~/kernel/async/makePauses';
import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import type { Suspend } from '~/kernel/base/Suspend';
import { AppConfig } from '~/kernel/config/AppConfig';
import { AwaitDeviceStart } from '~/kernel/device/AwaitDeviceStart';
import { Typing } from '~/kernel/dom/Typing';
import { coverScreen } from '~/kernel/ports/coverScreen';
import { notify } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';
import { app } from '~/kernel/start/app';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { latestOnly } from '~/kernel/values/latestOnly';
import type { ServerEvent } from '~/data/sync/ServerEvent';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { RequestEvents } from '~/vocabulary/events/RequestEvents';
import { SyncServiceEvents } from '~/vocabulary/events/SyncServiceEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { isUseOfflineCache } from '../../storage/isUseOfflineCache';
import { QueuesStorage } from '../../storage/QueuesStorage';
import { StoreDetector } from '../../storage/StoreDetector';
import { CommandStorage } from '../../stream/CommandStorage';
import { getProjects, readCommandLog } from '../getProjects';
import { readOverGaps, readWhileOnline } from '../readOlder';
import type { LoadedData } from './LoadedData';
import { LOAD_KEYS, type LoadKey } from './LoadKey';

/** Receives a list chunk by chunk and drops its former content at the first one, which comes even for an empty list. */
export type ChunkProcessor = (records: readonly never[], isFirst: boolean) => void;

export interface CommandProcessor {
  /** Keeps the events that arrive from now on, for `process`. */
  hold(): void;
  /** Applies the commands that are newer than the loaded lists, and then the events that were held. */
  process(commands: readonly ServerEvent[]): Promise<void>;
}

type Waiter = (isFailed: boolean) => void;

/** Storing this many records takes a millisecond or two. */
const RECORDS_PER_CHUNK = 200;

/** A server may fail although the connection stands, so no `online` event will follow. */
const RETRY_MS = 60_000;

const STORE_DETECTOR_KEY = 'projects-loading';

const logger = makeLogger('p-load');

/**
 * Fills the collections from the phone, and returns the last command that they contain. Without such an id the lists
 * are incomplete: their load, or saving them, was interrupted.
 */
async function restoreLists(): Promise<string | undefined> {
  await AwaitDeviceStart();
  const lastCommandId = isUseOfflineCache() ? StoreDetector.getUserCmdId() : undefined;
  if (lastCommandId) await QueuesStorage.processQuLoading();
  return lastCommandId;
}

const real = {
  bus: Broadcast as EventBus,
  user: CurrentUser as Pick<typeof CurrentUser, 'getUserId' | 'isLoggedIn'>,
  /**
   * A reload covers the screen. If the connection is lost meanwhile, the user goes on with the lists that are there.
   */
  read: (userId: string, hasLists: boolean): Promise<LoadedData> =>
    getProjects(userId, hasLists ? readWhileOnline : readOverGaps),
  restore: restoreLists as () => Promise<string | undefined>,
  readCommandLog: readCommandLog as (userId: string, after: string) => ReturnType<typeof readCommandLog>,
  getLastCmdId: (userId: string) => CommandStorage.getLastCmdId(userId),
  setLastCmdId: (userId: string, id: string) => CommandStorage.setLastCmdId(userId, id),
  detector: StoreDetector as Pick<
    typeof StoreDetector,
    'waitCmdUpdate' | 'updateLastWaitedCmd' | 'removeUserCmdId' | 'getUserCmdId'
  >,
  cover: coverScreen as (messageKey?: string) => () => void,
  isAppStarted: () => app.started,
  isOnline: OnlineCheck.isOnline,
  /** A browser has nothing to show then. */
  isSilent: () => isUseOfflineCache() && OnlineCheck.isSilent(),
};

/** Fills the older collections with the data of the user, once for each login. */
export class ProjectsLoadingClass {
  private readonly parts: typeof real;
  private readonly processors = new Map<LoadKey, ChunkProcessor>();
  private readonly updateListeners: (() => void)[] = [];
  private readonly saveCallbacks: (() => Suspend)[] = [];
  private readonly clearCallbacks: (() => void)[] = [];
  private readonly runs = latestOnly();
  private isCurrentLoad = this.runs.next();
  private waiters: Waiter[] = [];
  /** While it is 'reloading', the collections still hold the former lists. */
  private state: 'empty' | 'loading' | 'loaded' | 'reloading' | 'failed' = 'empty';
  private release = () => {};
  private uncover = () => {};
  private retryTimer: ReturnType<typeof setTimeout> | undefined;
  /**
   * Whether the load under way repeats a failed one in silence: the user knows of the failure, and may have gone to
   * another page.
   */
  private isRetry = false;
  private commands: CommandProcessor = { hold() {}, process: async () => {} };
  /**
   * Resolves when the server begins to tell the user of changes by itself, and is gone from then on. Until then only
   * its log has them.
   */
  private firstSocket: Promise<void> | undefined;
  private onFirstSocket = () => {};
  /** The last command that the lists surely contain, until the later ones have been read. */
  private readUpTo: string | undefined;
  /** Whether the lists lack something that only a new load brings. */
  private isReloadDue = false;
  /** Keeps `isReloadDue` for the next start: the phone may stop the app before that load. */
  private readonly storedReloadDue = new LsStorage<boolean>('reload-due');

  constructor(parts: Partial<typeof real> = {}) {
    this.parts = { ...real, ...parts };
  }

  /** Starts a load at every login. The app's start waits for the first one. */
  install(wait = (name: string): (() => void) => app.wait(name)): void {
    const { bus, user } = this.parts;
    bus.on(CalverinEvents.onLogin, () => {
      if (this.state === 'empty') this.startLoad();
    });
    bus.on(CalverinEvents.onLogout, () => {
      this.stop();
      this.awaitSocket();
    });
    bus.on(WebsocketEvents.onSocketOpen, ({ target }) => {
      if (!target.url.includes(AppConfig.server.wsStream)) return;
      this.onFirstSocket();
      this.firstSocket = undefined;
    });
    this.awaitSocket();
    bus.on(SyncServiceEvents.historyLost, () => this.requestReload());
    bus.on(PurgeCacheEvents.onBeforePurge, () => this.clear());
    bus.on([PurgeCacheEvents.onPurged, PurgeCacheEvents.pleaseDropCollection], () => {
      if (!user.isLoggedIn() || !this.hasLists()) this.clear();
      if (user.isLoggedIn()) this.startLoad();
    });
    bus.on([OnlineCheckEvents.online, RequestEvents.tokenRenewed], () => {
      if (!user.isLoggedIn()) return;
      if (this.state === 'failed') void this.startLoadAfterTyping(() => this.hasFailed());
      else if (this.readUpTo !== undefined) void this.catchUp();
    });
    if (user.isLoggedIn()) this.startLoad(wait('projects'));
  }

  addChunkProcessor(key: LoadKey, processor: ChunkProcessor): void {
    this.processors.set(key, processor);
  }

  addUpdateListener(update: () => void): void {
    this.updateListeners.push(update);
  }

  addSaveDataCallback(save: () => Suspend): void {
    this.saveCallbacks.push(save);
  }

  addCollectionClearCallback(clear: () => void): void {
    this.clearCallbacks.push(clear);
  }

  bindCommands(commands: CommandProcessor): void {
    this.commands = commands;
  }

  isLoaded(): boolean {
    return this.state === 'loaded';
  }

  hasFailed(): boolean {
    return this.state === 'failed';
  }

  /** Calls back once: immediately if the data is loaded, else when the load ends, with true if it failed. */
  waitProjectsLoad(callback: Waiter): void {
    if (this.isLoaded()) callback(false);
    else this.waiters.push(callback);
  }

  /** Restarts the load unless there is data. A `waitProjectsLoad` inside `callback` waits for the new load. */
  reloadProjects(callback?: () => void): void {
    if (this.hasLists()) return callback?.();
    this.stop();
    callback?.();
    this.startLoad();
  }

  /**
   * `release` is called as soon as the collections are filled, or the load has failed or was stopped. Lists that are
   * there already stay in use, and on the device, until the server has sent the new ones.
   */
  startLoad(release = () => {}, isRetry = false): void {
    logger.log('startLoad');
    this.isRetry = isRetry;
    this.unblock();
    this.release = release;
    this.state = this.hasLists() ? 'reloading' : 'loading';
    // At `onStarted` others drop changes that they have not stored yet. A restart has to read these commands again.
    if (this.hasLists()) this.parts.detector.waitCmdUpdate(STORE_DETECTOR_KEY);
    if (this.parts.isAppStarted() && !isRetry) this.uncover = this.parts.cover('project.loading-projects');
    this.parts.bus.trig(ProjectsLoadEvents.onStarted);
    this.isCurrentLoad = this.runs.next();
    void this.load(this.isCurrentLoad);
  }

  /**
   * For loads that the user has not asked for: their overlay takes the focus out of the field in which he types, which
   * saves or loses half a number. `isDue` is asked when he has finished.
   */
  async startLoadAfterTyping(isDue: () => boolean): Promise<void> {
    await Typing.awaitEnd();
    if (isDue()) this.startLoad();
  }

  /** Call this when the lists lack something that only a new load brings. */
  requestReload(): void {
    this.setReloadDue(true);
    void this.startLoadAfterTyping(this.isCurrentLoad);
  }

  /** Ends the load under way and forgets what was loaded. */
  stop(): void {
    this.clear();
    this.notifyWaiters(true);
    this.parts.bus.trig(ProjectsLoadEvents._onLoadError).trig(ProjectsLoadEvents.onStopped);
  }

  private awaitSocket(): void {
    this.firstSocket = new Promise((resolve) => (this.onFirstSocket = resolve));
  }

  private setReloadDue(isDue: boolean): void {
    this.isReloadDue = isDue;
    this.storedReloadDue.save(isDue);
  }

  private hasLists(): boolean {
    return this.state === 'loaded' || this.state === 'reloading';
  }

  /** Keeps the waiters, so that the next load calls them. */
  private clear(): void {
    this.runs.drop();
    this.state = 'empty';
    this.readUpTo = undefined;
    this.parts.detector.removeUserCmdId();
    for (const clear of this.clearCallbacks) clear();
    this.unblock();
  }

  private async load(isNewest: () => boolean): Promise<void> {
    this.readUpTo = undefined;
    if (AppConfig.dev.emulateLoadProjects) return this.finish();
    try {
      const lastCommandId = this.hasLists() ? undefined : await this.parts.restore();
      if (!isNewest()) return;
      if (lastCommandId) {
        this.readUpTo = lastCommandId;
        this.isReloadDue = Boolean(this.storedReloadDue.read());
        this.tellFilled();
      } else await this.loadFromServer(isNewest);
    } catch (failure) {
      if (isNewest()) this.fail(failure);
      return;
    }
    if (!isNewest()) return;
    this.finish();
    if (this.readUpTo) void this.catchUp();
  }

  private async loadFromServer(isNewest: () => boolean): Promise<void> {
    const { firstSocket } = this;
    const { user, read, setLastCmdId, detector } = this.parts;
    const userId = user.getUserId() ?? '';
    const data = await this.letAppStartIfSilent(read(userId, this.hasLists()));
    if (!isNewest()) return;
    this.state = 'loading';
    detector.removeUserCmdId();
    this.setReloadDue(false);
    await this.fill(data, isNewest);
    if (!isNewest()) return;
    detector.waitCmdUpdate(STORE_DETECTOR_KEY);
    setLastCmdId(userId, data.lastCommandId);
    this.tellFilled();
    // `process` needs the entity contexts, which may themselves be waiting for the app's start.
    this.letAppStart();
    await this.commands.process(data.notProcessedCommands);
    if (!isNewest()) return;
    for (const save of this.saveCallbacks) save();
    // The id is stored as soon as the last list has been written.
    detector.updateLastWaitedCmd(STORE_DETECTOR_KEY);
    void firstSocket?.then(() => {
      if (!isNewest()) return;
      this.readUpTo = data.lastCommandId;
      void this.catchUp();
    });
  }

  /**
   * Over a signal that carries nothing, the answer may take very long. Most screens can do with the phone's database.
   */
  private async letAppStartIfSilent(answer: Promise<LoadedData>): Promise<LoadedData> {
    const { bus, isSilent } = this.parts;
    const onCheck = () => {
      if (isSilent()) this.letAppStart();
    };
    bus.on(OnlineCheckEvents.checked, onCheck);
    return answer.finally(() => bus.off(OnlineCheckEvents.checked, onCheck));
  }

  /**
   * Applies what the server has logged since the restored lists were saved. Without a connection, once there is one.
   */
  private async catchUp(mayReload = true): Promise<void> {
    const { user, readCommandLog: readLog, setLastCmdId } = this.parts;
    const { readUpTo: after = '', isCurrentLoad: isCurrent } = this;
    const userId = user.getUserId() ?? '';
    this.readUpTo = undefined;
    // Otherwise the log's older events would undo those that arrive while it is read.
    this.commands.hold();
    try {
      const { commands, lastCommandId } = await readLog(userId, after);
      if (!isCurrent()) return;
      await this.commands.process(commands);
      if (!isCurrent()) return;
      if (!this.isReloadDue) setLastCmdId(userId, lastCommandId);
      else if (mayReload) void this.startLoadAfterTyping(isCurrent);
      else this.readUpTo = lastCommandId;
    } catch (failure) {
      logger.warn('the commands since the last run could not be read', failure);
      if (!isCurrent()) return;
      this.readUpTo = after;
      this.catchUpLater(mayReload);
      await this.commands.process([]);
    }
  }

  /** If the connection is gone by then, its return triggers it. */
  private catchUpLater(mayReload: boolean): void {
    const { isCurrentLoad: isCurrent } = this;
    setTimeout(() => {
      if (isCurrent() && this.readUpTo !== undefined && this.parts.isOnline()) void this.catchUp(mayReload);
    }, RETRY_MS);
  }

  /** Pauses between chunks, so that the page stays responsive. The user may log out during a pause. */
  private async fill({ lists }: LoadedData, isNewest: () => boolean): Promise<void> {
    const pause = makePauses();
    for (const key of LOAD_KEYS) {
      const list = (lists[key] ?? []) as readonly never[];
      for (let start = 0; !start || start < list.length; start += RECORDS_PER_CHUNK) {
        await pause();
        if (!isNewest()) return;
        this.processors.get(key)?.(list.slice(start, start + RECORDS_PER_CHUNK), !start);
      }
    }
  }

  private tellFilled(): void {
    for (const update of this.updateListeners) update();
  }

  private finish(): void {
    this.state = 'loaded';
    this.unblock();
    if (QueuesStorage.isCorrupted) {
      // The command log does not bring back what a damaged list has lost.
      this.setReloadDue(true);
      const { getLastCmdId, user } = this.parts;
      // After an update from the earlier app, which noted no command here, the lists are not damaged but in another
      // form.
      if (getLastCmdId(user.getUserId() ?? '')) notify('warning', 'cache.dataCorrupted');
    }
    QueuesStorage.isCorrupted = false;
    this.notifyWaiters(false);
    this.parts.bus.trig(ProjectsLoadEvents._onLoaded);
  }

  private fail(failure: unknown): void {
    logger.error('the data of the user could not be loaded', failure);
    if (this.hasLists()) return this.keepLists();
    this.clear();
    this.state = 'failed';
    clearTimeout(this.retryTimer);
    this.retryTimer = setTimeout(() => {
      if (this.hasFailed() && this.parts.isOnline()) this.startLoad(undefined, true);
    }, RETRY_MS);
    this.notifyWaiters(true);
    if (!this.isRetry) this.parts.bus.trig(ProjectsLoadEvents._onLoadError, translateText('cache.quLoadError'));
  }

  /** After a failed reload. It is repeated when the connection is back: each try covers the screen. */
  private keepLists(): void {
    const { user, detector, getLastCmdId } = this.parts;
    this.state = 'loaded';
    this.setReloadDue(true);
    this.readUpTo = detector.getUserCmdId() ?? getLastCmdId(user.getUserId() ?? '') ?? '';
    this.unblock();
    notify('error', 'cache.quLoadError');
    this.notifyWaiters(false);
    void this.commands.process([]);
    // The start of the reload has dropped branches that were still to be read.
    this.catchUpLater(false);
  }

  /** Lets the app start and removes the loading overlay. */
  private unblock(): void {
    this.letAppStart();
    this.uncover();
    this.uncover = () => {};
  }

  private letAppStart(): void {
    this.release();
    this.release = () => {};
  }

  private notifyWaiters(isFailed: boolean): void {
    const { waiters } = this;
    this.waiters = [];
    for (const waiter of waiters) {
      try {
        waiter(isFailed);
      } catch (failure) {
        // One waiter's exception must not keep the others waiting.
        logger.error('somebody who waited for the load has failed', failure);
      }
    }
  }
}

export const ProjectsLoading = new ProjectsLoadingClass();
