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
import { QueuesStorage } from '../storage/QueuesStorage';
import { CommandStorage } from '../stream/CommandStorage';
import { getProjects } from './getProjects';
import type { LoadedData } from './LoadedData';
import { LOAD_KEYS, type LoadKey } from './LoadKey';

/** Gets its list in pieces, and begins anew with the first; that one comes even when the list is empty. */
export type ChunkProcessor = (records: readonly never[], isFirst: boolean) => void;

type Waiter = (isFailed: boolean) => void;

/** So many records take a millisecond or two. */
const PIECE = 200;

const logger = makeLogger('p-load');

const real = {
  bus: Broadcast as EventBus,
  user: CurrentUser as Pick<typeof CurrentUser, 'getUserId' | 'isLoggedIn'>,
  read: getProjects as (userId: string) => Promise<LoadedData>,
  restore: () => AwaitDeviceStart().then(() => QueuesStorage.processQuLoading()),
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
  /** Takes the commands that the lists don't reflect yet. */
  private processCommands: (commands: readonly ServerEvent[]) => Promise<void> = async () => {};

  constructor(parts: Partial<typeof real> = {}) {
    this.parts = { ...real, ...parts };
  }

  /** Loads for whoever is logged in. The start of the app waits for the first load. */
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

  /** Calls back once, at once when the data is there, and with true when it could not be loaded. */
  waitProjectsLoad(callback: Waiter): void {
    if (this.isLoaded()) callback(false);
    else this.waiters.push(callback);
  }

  /** Begins again unless the data is there. Who starts to wait in the callback hears of the new load. */
  reloadProjects(callback?: () => void): void {
    if (this.isLoaded()) return callback?.();
    this.stop();
    callback?.();
    this.startLoad();
  }

  /** `release` is called as soon as the collections are filled, or cannot be. */
  startLoad(release = () => {}): void {
    logger.log('startLoad');
    this.leave();
    this.release = release;
    this.state = 'loading';
    if (this.parts.isAppStarted()) this.uncover = this.parts.cover('project.loading-projects');
    this.parts.bus.trig(ProjectsLoadEvents.onStarted);
    void this.load(this.runs.next());
  }

  /** Ends the load under way and forgets what was loaded. */
  stop(): void {
    this.clear();
    this.tellWaiters(true);
    this.parts.bus.trig(ProjectsLoadEvents._onLoadError).trig(ProjectsLoadEvents.onStopped);
  }

  /** Who waits goes on waiting: another load follows. */
  private clear(): void {
    this.runs.drop();
    this.state = 'empty';
    for (const clear of this.clearCallbacks) clear();
    this.leave();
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
    // Those who know how to read the commands may themselves wait for the app's start.
    this.letAppStart();
    await this.processCommands(data.notProcessedCommands);
    if (isNewest()) for (const save of this.saveCallbacks) save();
  }

  /** Piece by piece: the page has to answer the user meanwhile, and he may leave. */
  private async fill({ lists }: LoadedData, isNewest: () => boolean): Promise<void> {
    const pause = makePauses();
    for (const key of LOAD_KEYS) {
      const list = (lists[key] ?? []) as readonly never[];
      for (let start = 0; !start || start < list.length; start += PIECE) {
        await pause();
        if (!isNewest()) return;
        this.processors.get(key)?.(list.slice(start, start + PIECE), !start);
      }
    }
  }

  private finish(): void {
    this.state = 'loaded';
    this.leave();
    this.tellWaiters(false);
    this.parts.bus.trig(ProjectsLoadEvents._onLoaded);
  }

  private fail(failure: unknown): void {
    logger.error('the data of the user could not be loaded', failure);
    this.clear();
    this.state = 'failed';
    this.tellWaiters(true);
    this.parts.bus.trig(ProjectsLoadEvents._onLoadError, translateText('cache.quLoadError'));
  }

  /** Lets go of the start and of the screen. */
  private leave(): void {
    this.letAppStart();
    this.uncover();
    this.uncover = () => {};
  }

  private letAppStart(): void {
    this.release();
    this.release = () => {};
  }

  private tellWaiters(isFailed: boolean): void {
    const { waiters } = this;
    this.waiters = [];
    for (const waiter of waiters) {
      try {
        waiter(isFailed);
      } catch (failure) {
        // The others must not wait for ever.
        logger.error('somebody who waited for the load has failed', failure);
      }
    }
  }
}

export const ProjectsLoading = new ProjectsLoadingClass();
