import { makePauses } from '~/kernel/async/makePauses';
import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import type { Suspend } from '~/kernel/base/Suspend';
import { AwaitDeviceStart } from '~/kernel/device/AwaitDeviceStart';
import { coverScreen } from '~/kernel/ports/coverScreen';
import { translateText } from '~/kernel/ports/translateText';
import { app } from '~/kernel/start/app';
import { latestOnly } from '~/kernel/values/latestOnly';
import type { ServerEvent } from '~/data/sync/ServerEvent';
import { CurrentUser } from '~/server/session/CurrentUser';
import { CalverinEvents } from '~/vocabulary/events/CalverinEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { RequestEvents } from '~/vocabulary/events/RequestEvents';
import { CommandStorage } from '../stream/CommandStorage';
import { getProjects } from './getProjects';
import type { LoadedData } from './LoadedData';
import { LOAD_KEYS, type LoadKey } from './LoadKey';

/** Receives a list chunk by chunk and drops its former content at the first one, which comes even for an empty list. */
export type ChunkProcessor = (records: readonly never[], isFirst: boolean) => void;

type Waiter = (isFailed: boolean) => void;

/** Storing this many records takes a millisecond or two. */
const RECORDS_PER_CHUNK = 200;

const logger = makeLogger('p-load');

const real = {
  bus: Broadcast as EventBus,
  user: CurrentUser as Pick<typeof CurrentUser, 'getUserId' | 'isLoggedIn'>,
  read: getProjects as (userId: string) => Promise<LoadedData>,
  restore: () => AwaitDeviceStart().then(() => false),
  setLastCmdId: (userId: string, id: string) => CommandStorage.setLastCmdId(userId, id),
  cover: coverScreen as (messageKey?: string) => () => void,
  isAppStarted: () => app.started,
};

/** Fills the older collections with the data of the user, once for each login. */
export class ProjectsLoadingClass {
  private readonly parts: typeof real;
  private readonly processors = new Map<LoadKey, ChunkProcessor>();
  private readonly saveCallbacks: (() => Suspend)[] = [];
  private readonly clearCallbacks: (() => void)[] = [];
  private readonly runs = latestOnly();
  private waiters: Waiter[] = [];
  private state: 'empty' | 'loading' | 'loaded' | 'failed' = 'empty';
  private release = () => {};
  private uncover = () => {};
  /** Applies the commands that are newer than the loaded lists. */
  private processCommands: (commands: readonly ServerEvent[]) => Promise<void> = async () => {};

  constructor(parts: Partial<typeof real> = {}) {
    this.parts = { ...real, ...parts };
  }

  /** Starts a load at every login. The app's start waits for the first one. */
  install(wait = (name: string): (() => void) => app.wait(name)): void {
    const { bus, user } = this.parts;
    bus.on(CalverinEvents.onLogin, () => {
      if (this.state === 'empty') this.startLoad();
    });
    bus.on(CalverinEvents.onLogout, () => this.stop());
    bus.on(PurgeCacheEvents.onBeforePurge, () => this.clear());
    bus.on([PurgeCacheEvents.onPurged, PurgeCacheEvents.pleaseDropCollection], () => {
      this.clear();
      if (user.isLoggedIn()) this.startLoad();
    });
    bus.on([OnlineCheckEvents.online, RequestEvents.tokenRenewed], () => {
      if (this.state === 'failed' && user.isLoggedIn()) this.startLoad();
    });
    if (user.isLoggedIn()) this.startLoad(wait('projects'));
  }

  addChunkProcessor(key: LoadKey, processor: ChunkProcessor): void {
    this.processors.set(key, processor);
  }

  addSaveDataCallback(save: () => Suspend): void {
    this.saveCallbacks.push(save);
  }

  addCollectionClearCallback(clear: () => void): void {
    this.clearCallbacks.push(clear);
  }

  bindCommands(process: typeof this.processCommands): void {
    this.processCommands = process;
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

  /** Restarts the load unless the data is loaded. A `waitProjectsLoad` inside `callback` waits for the new load. */
  reloadProjects(callback?: () => void): void {
    if (this.isLoaded()) return callback?.();
    this.stop();
    callback?.();
    this.startLoad();
  }

  /** `release` is called as soon as the collections are filled, or the load has failed or was stopped. */
  startLoad(release = () => {}): void {
    logger.log('startLoad');
    this.unblock();
    this.release = release;
    this.state = 'loading';
    if (this.parts.isAppStarted()) this.uncover = this.parts.cover('project.loading-projects');
    this.parts.bus.trig(ProjectsLoadEvents.onStarted);
    void this.load(this.runs.next());
  }

  /** Ends the load under way and forgets what was loaded. */
  stop(): void {
    this.clear();
    this.notifyWaiters(true);
    this.parts.bus.trig(ProjectsLoadEvents._onLoadError).trig(ProjectsLoadEvents.onStopped);
  }

  /** Keeps the waiters, so that the next load calls them. */
  private clear(): void {
    this.runs.drop();
    this.state = 'empty';
    for (const clear of this.clearCallbacks) clear();
    this.unblock();
  }

  private async load(isNewest: () => boolean): Promise<void> {
    try {
      const isRestored = await this.parts.restore();
      if (!isRestored && isNewest()) await this.loadFromServer(isNewest);
    } catch (failure) {
      if (isNewest()) this.fail(failure);
      return;
    }
    if (isNewest()) this.finish();
  }

  private async loadFromServer(isNewest: () => boolean): Promise<void> {
    const { user, read, setLastCmdId } = this.parts;
    const userId = user.getUserId() ?? '';
    const data = await read(userId);
    await this.fill(data, isNewest);
    if (!isNewest()) return;
    setLastCmdId(userId, data.lastCommandId);
    // `processCommands` needs the entity contexts, which may themselves be waiting for the app's start.
    this.letAppStart();
    await this.processCommands(data.notProcessedCommands);
    if (isNewest()) for (const save of this.saveCallbacks) save();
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

  private finish(): void {
    this.state = 'loaded';
    this.unblock();
    this.notifyWaiters(false);
    this.parts.bus.trig(ProjectsLoadEvents._onLoaded);
  }

  private fail(failure: unknown): void {
    logger.error('the data of the user could not be loaded', failure);
    this.clear();
    this.state = 'failed';
    this.notifyWaiters(true);
    this.parts.bus.trig(ProjectsLoadEvents._onLoadError, translateText('cache.quLoadError'));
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
