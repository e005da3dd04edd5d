import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { MongoId } from '~/kernel/ids/MongoId';
import { debounce } from '~/kernel/values/debounce';
import type { RestService } from '~/server/rest/RestService';
import { groupPaths } from '../core/specification/groupPaths';
import { PaginationUtils } from '../core/specification/PaginationUtils';
import { BackgroundDownloaderEvents } from '~/vocabulary/events/BackgroundDownloaderEvents';
import { ConfigProcessingEvents } from '~/vocabulary/events/ConfigProcessingEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { BackgroundDownloader, isReadyToLoad } from './BackgroundDownloader';
import type { DownloadProgress } from './DownloadProgress';
import { countRefusals, EntityLoader, FINAL_REFUSALS, type LoadedContext, type LoadTarget } from './EntityLoader';
import type { LsStoredCollection } from './LsStoredCollection';
import type { SyncProgressChecker } from './SyncProgressChecker';

interface LoadRequest {
  id: string;
  type: string;
  path?: string | readonly string[];
  ids?: readonly string[];
  /** Asks only for what is stored below the path: the user may have lost the right to read it. */
  isCheck?: boolean;
  /** With `isCheck`: leaves out what the pages of an outdated type have just brought. */
  isRest?: boolean;
  refusals?: number;
}

export interface LoaderOptions {
  progress: DownloadProgress;
  queue: LsStoredCollection<LoadRequest>;
  isReady?: () => boolean;
  bus?: EventBus;
}

const LOGIN_BURST_MS = 200;
const RETRY_MS = 60_000;

const logger = makeLogger('async loader');

const isSameRequest = (a: LoadRequest, b: LoadRequest) =>
  a.type === b.type &&
  String(a.path) === String(b.path) &&
  a.isCheck === b.isCheck &&
  a.isRest === b.isRest &&
  a.ids?.join() === b.ids?.join();

/**
 * Fills the phone's copy of a server's entities: at first with everything, later with what events only hint at. These
 * loads wait in a stored queue until their type is complete.
 */
export class AsyncLoader {
  /** Awaited before each download. */
  prepare: () => Promise<unknown> = async () => {};
  private readonly loaders: ReadonlyMap<string, EntityLoader>;
  private readonly downloader: BackgroundDownloader;
  private readonly queue: LsStoredCollection<LoadRequest>;
  private readonly isReady: () => boolean;
  private readonly bus: EventBus;
  private running: Promise<void> | undefined;
  /** The id of the request under way. Its answer may be older than an event that asks for the same. */
  private askedId: string | undefined;
  private retryTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    contexts: readonly LoadedContext[],
    restService: Pick<RestService, 'get'>,
    private readonly target: LoadTarget,
    checker: Pick<SyncProgressChecker, 'onSyncStart' | 'onSyncDone' | 'settle'>,
    name: string,
    { progress, queue, isReady = isReadyToLoad, bus = Broadcast }: LoaderOptions,
  ) {
    this.queue = queue;
    this.isReady = isReady;
    this.bus = bus;
    // A phone has no table for the other types, though moves and rights concern them too.
    const kept = contexts.filter((context) => context.withOffline());
    const loaders = kept.map((context) => new EntityLoader(context, restService, progress, target));
    this.loaders = new Map(loaders.map((loader) => [loader.type, loader]));
    const callbacks = {
      prepare: () => this.prepare(),
      onStart: () => checker.onSyncStart(name),
      onEnd: (isComplete: boolean) => {
        checker.onSyncDone(name, isComplete);
        if (isComplete) checker.settle();
        void this.runQueue();
      },
    };
    this.downloader = new BackgroundDownloader(loaders, name, callbacks, isReady, bus);
    // A new configuration may turn on types that are not here yet.
    bus.on([OnlineCheckEvents.online, ConfigProcessingEvents._onDone], () => this.startLoading());
    bus.on(
      CalverinEvents.onLogin,
      debounce(() => this.startLoading(), LOGIN_BURST_MS),
    );
  }

  /** Resolves when what lies below the path has been stored, or when that has to wait for the connection. */
  loadByPath(type: string, path: string | readonly string[]): Promise<void> {
    return this.enqueue({ id: MongoId.create(), type, path });
  }

  loadByIds(type: string, ids: readonly string[], delayMs = 0): Promise<void> {
    return this.enqueue({ id: MongoId.create(), type, ids }, delayMs);
  }

  /** Removes what is stored below the path, but no longer given by the server. */
  checkByPath(type: string, path: string): Promise<void> {
    return this.enqueue({ id: MongoId.create(), type, path, isCheck: true });
  }

  /** Nothing that events have asked for waits for the connection, or for the download of its type. */
  isQueueEmpty(): boolean {
    return !this.getOwnRequests().length;
  }

  isContextLoaded(type: string): boolean {
    return this.loaders.get(type)?.isLoaded() ?? false;
  }

  isAllUploaded(): boolean {
    return this.downloader.isAllUploaded();
  }

  /** The types that the phone cannot show without the server. */
  getMissingTypes(): string[] {
    return [...this.loaders.values()].filter((loader) => !loader.isUsable()).map(({ type }) => type);
  }

  startLoading(): void {
    this.downloader.startLoading();
  }

  resetSyncState(): void {
    this.downloader.resetStatus();
    this.resetLoaders([...this.loaders.keys()]);
    for (const { id } of this.getOwnRequests()) this.queue.remove(id);
  }

  resetLoaders(types: readonly string[]): void {
    for (const type of types) this.loaders.get(type)?.reset();
  }

  /** Has everything read again that is here already, and removes what the server does not give any more. */
  async renewLoaders(types: readonly string[] = [...this.loaders.keys()]): Promise<void> {
    const loaders = types.flatMap((type) => this.loaders.get(type) ?? []);
    const notes = loaders.map((loader) => {
      const { type } = loader;
      if (loader.isLoaded()) void this.push({ id: MongoId.create(), type, path: '/', isCheck: true, isRest: true });
      return loader.renew();
    });
    await Promise.all(notes);
  }

  private async enqueue(request: LoadRequest, delayMs = 0): Promise<void> {
    if (!this.loaders.has(request.type)) return;
    const isKept = this.push(request);
    if (delayMs) await new Promise((resolve) => setTimeout(resolve, delayMs));
    await this.runQueue();
    // The event that has asked for it counts as taken over then.
    await isKept;
  }

  private async push(request: LoadRequest): Promise<void> {
    const waiting = this.getOwnRequests().filter(({ id }) => id !== this.askedId);
    if (!waiting.some((each) => isSameRequest(each, request))) await this.queue.push(request);
  }

  /** Both servers' loaders keep their requests in one stored list. */
  private getOwnRequests(): LoadRequest[] {
    return this.queue.toArray().filter(({ type }) => this.loaders.has(type));
  }

  private runQueue(): Promise<void> {
    this.running ??= this.takeRequests().finally(() => (this.running = undefined));
    return this.running;
  }

  private async takeRequests(): Promise<void> {
    while (this.isReady()) {
      // A page under way could bring older rows than the load.
      const request = this.getOwnRequests().find(({ type }) => this.loaders.get(type)!.isDone());
      if (!request) return;
      this.askedId = request.id;
      try {
        await this.load(request);
        this.queue.remove(request.id);
      } catch (failure) {
        logger.warn('a load has failed', request.type, failure);
        const refusals = countRefusals(failure, request.refusals);
        const isRefused = refusals >= FINAL_REFUSALS;
        // First, since an app that is killed in between must not forget it.
        if (!isRefused) void this.queue.push({ ...request, id: MongoId.create(), refusals });
        this.queue.remove(request.id);
        if (isRefused) continue;
        clearTimeout(this.retryTimer);
        this.retryTimer = setTimeout(() => void this.runQueue(), RETRY_MS);
        return;
      }
    }
  }

  private async load({ type, path, ids, isCheck, isRest }: LoadRequest): Promise<void> {
    const loader = this.loaders.get(type)!;
    const { onLoadByPath, onLoadByIds } = BackgroundDownloaderEvents;
    const loadPath = async (some: string | readonly string[]) => {
      const rows = await loader.loadByPath(some);
      this.bus.trig(onLoadByPath, type, rows, some);
      return rows;
    };
    if (Array.isArray(path)) {
      for (const some of groupPaths(await this.target.addPresentPaths(path))) await loadPath(some);
    } else if (path && !isCheck) await loadPath(path as string);
    const wanted = isCheck ? await this.target.findStored(type, path as string) : [...(ids ?? [])];
    const missing = isRest ? wanted.filter((id) => !loader.renewed.has(id)) : wanted;
    await PaginationUtils.requestWithPagination(missing, async (some) => {
      const rows = await loader.loadByIds(some);
      this.bus.trig(onLoadByIds, type, rows, some);
      return rows;
    });
    if (isRest) loader.renewed.clear();
  }
}
