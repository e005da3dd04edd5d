import { Broadcast } from '~/kernel/base/Broadcast';
import { ClientException } from '~/kernel/base/ClientException';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { platform } from '~/kernel/base/platform';
import { StorageHelper } from '~/kernel/storage/StorageHelper';
import { latestOnly } from '~/kernel/values/latestOnly';
import { logFailure } from '~/server/rest/failures/logFailure';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Plan } from '~/entities/plan/Plan';
import type { Sheet } from '~/entities/sheet/Sheet';
import { isUseOfflineCache } from '~/offline-store/storage/isUseOfflineCache';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { BackgroundDownloaderEvents } from '~/vocabulary/events/BackgroundDownloaderEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { DeviceEvents } from '~/vocabulary/events/DeviceEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { PlanEditorEvents } from '~/vocabulary/events/plans/PlanEditorEvents';
import { PlanLoaderEvents } from '~/vocabulary/events/plans/PlanLoaderEvents';
import { PlanBGLoaderEvents } from '~/vocabulary/events/plans/PlanBGLoaderEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { ActionQueueClass } from './ActionQueueClass';
import { PlanSheetCacher } from './PlanSheetCacher';
import { SheetBGLoader } from './SheetBGLoader';

const STATE = {
  DOWNLOAD_ERROR: 'error',
  DOWNLOADING: 'downloading',
  IN_DOWNLOAD_QUEUE: 'in-queue',
  ON_DEVICE: 'on-device',
  ON_CLOUD: 'on-cloud',
} as const;
export type DownloadState = (typeof STATE)[keyof typeof STATE];

const ATTEMPTS = 3;
const RETRY_MS = 20_000;
/** After so many sheets, the connection or the server has failed, and not the sheets. */
const MOST_FAILURES = 5;

class NoSheetsException extends ClientException {}

const logger = makeLogger('plan-bg-loader');

const real = {
  bus: Broadcast as EventBus,
  cacher: PlanSheetCacher as Pick<
    typeof PlanSheetCacher,
    | 'restored'
    | 'addPlans'
    | 'findOutdated'
    | 'removeOutdated'
    | 'getMetaDataRequest'
    | 'addSheet'
    | 'getThumb'
    | 'getPlanState'
    | 'getStatus'
    | 'walkInCachedPlans'
    | 'planIsCached'
  >,
  sheets: SheetBGLoader as Pick<typeof SheetBGLoader, 'loadSheet'>,
  readPlans: (ids: readonly string[]): Promise<Pick<Plan, 'id' | 'version'>[]> =>
    DomainContextProvider.queryByType(ObjectType.PLAN).getByIds(ids),
  awaitStart: awaitStartContexts,
  isOnline: OnlineCheck.isOnline,
  isPhone: isUseOfflineCache,
  /** While the tree of projects is loading, every plan counts as there. */
  isThere: (planId: string) => !ProjectsCollection.isLoaded() || ProjectsCollection.isExist(planId),
};

/** Downloads whole plans to the phone, one after another. A browser keeps none. */
export class PlanBGLoaderClass {
  readonly STATE = STATE;
  private readonly parts: typeof real;
  private readonly states = new Map<string, DownloadState>();
  private readonly queue = new ActionQueueClass<'offline' | 'background' | 'editor'>();
  private isInBackground = false;
  private readonly sessions = latestOnly();
  private isCurrentSession = this.sessions.next();

  constructor(parts: Partial<typeof real> = {}) {
    this.parts = { ...real, ...parts };
  }

  install(): void {
    if (!platform.isNative) return;
    const { bus, isOnline, cacher, isThere } = this.parts;
    if (!isOnline()) this.queue.pause('offline');
    bus.on(OnlineCheckEvents.offline, () => this.queue.pause('offline'));
    bus.on(OnlineCheckEvents.online, () => {
      this.queue.resume('offline');
      void this.loadMissing();
    });
    // Leaves the connection to the plan that the user is opening.
    bus.on(PlanEditorEvents.onPlanStartLoading, () => this.pause());
    const { onSheetFinish, onLoadError } = PlanLoaderEvents;
    bus.on([onSheetFinish, onLoadError, PlanEditorEvents.onStop], () => this.resume());
    bus.on(DeviceEvents.pause, () => void (this.isInBackground = true));
    bus.on(DeviceEvents.resume, () => {
      this.isInBackground = false;
      this.queue.resume('background');
    });
    bus.on(ProjectEntriesEvents.onPlanUpdated, () => {
      this.cancelDownload(this.queue.getIds().filter((id) => !isThere(id)));
    });
    const loadVersions = (ids: readonly string[]) => {
      this.cancelDownload(ids);
      this.loadPlans(ids).catch((failure) => logFailure('a new version of a plan was not fetched', failure));
    };
    bus.on(ProjectEntriesEvents.onPlanVersionUpdated, (planId) => {
      if (cacher.planIsCached(planId)) loadVersions([planId]);
    });
    // Over a weak signal, the phone may know of a new version before it can read its sheets.
    bus.on(BackgroundDownloaderEvents.onLoadByPath, (type, rows) => {
      if (type === ObjectType.SHEET) loadVersions(cacher.findOutdated(rows));
    });
    bus.on(CalverinEvents.onLogin, () => void this.loadMissing());
    bus.on([CalverinEvents.onLogout, PurgeCacheEvents.onBeforePurge], () => {
      this.isCurrentSession = this.sessions.next();
      this.queue.remove(this.queue.getIds());
      this.states.clear();
    });
    void this.loadMissing();
  }

  /** Skips plans that are queued already or do not exist. */
  async loadPlans(ids: readonly string[]): Promise<void> {
    if (!this.parts.isPhone() || !ids.length) return;
    const { isCurrentSession } = this;
    const known = new Set((await this.parts.readPlans(ids)).map(({ id }) => id));
    if (!isCurrentSession()) return;
    const added = [...new Set(ids)].filter((id) => known.has(id) && !this.queue.isContain(id));
    this.parts.cacher.addPlans(added);
    this.report(added, STATE.IN_DOWNLOAD_QUEUE);
    this.queue.add(added.map((id) => ({ id, execute: (signal) => this.execute(id, signal) })));
  }

  getPlanState(planId: string): DownloadState {
    const isOnDevice = () => this.parts.cacher.getPlanState(planId).status === 'device';
    return this.states.get(planId) ?? (isOnDevice() ? STATE.ON_DEVICE : STATE.ON_CLOUD);
  }

  cancelDownload(ids: readonly string[]): void {
    const queued = ids.filter((id) => this.queue.isContain(id));
    this.queue.remove(queued);
    this.report(queued, STATE.ON_CLOUD);
  }

  /** The plans under way start over at `resume`, without the files that are there already. */
  pause(): void {
    this.queue.pause('editor');
  }

  resume(): void {
    this.queue.resume('editor');
  }

  isEmptyQueue(): boolean {
    return this.queue.isEmpty();
  }

  /** Continues the plans that are incomplete, and fetches new versions of those that are kept. */
  private async loadMissing(): Promise<void> {
    await Promise.all([this.parts.awaitStart(), this.parts.cacher.restored]);
    const versions = new Map<string, string | undefined>();
    const incomplete: string[] = [];
    this.parts.cacher.walkInCachedPlans(({ id, status }, version) => {
      versions.set(id, version);
      if (status !== 'device') incomplete.push(id);
    });
    try {
      const plans = versions.size ? await this.parts.readPlans([...versions.keys()]) : [];
      const outdated = plans.filter(({ id, version }) => version !== versions.get(id));
      await this.loadPlans([...incomplete, ...outdated.map(({ id }) => id)]);
    } catch (failure) {
      logFailure('the plans on the device could not be checked', failure);
    }
  }

  private async execute(id: string, signal: AbortSignal): Promise<void> {
    signal.addEventListener('abort', () => {
      if (this.queue.isContain(id)) this.report([id], STATE.IN_DOWNLOAD_QUEUE);
    });
    const broken = new Set<string>();
    for (let attempt = 1; !signal.aborted; attempt++) {
      this.report([id], STATE.DOWNLOADING);
      try {
        await this.download(id, signal, broken);
        if (signal.aborted) return;
        this.report([id], STATE.ON_DEVICE);
        // The removal is not awaited: a pause during it would make the whole download start over.
        return void this.removeOutdated(id);
      } catch (failure) {
        if (signal.aborted) return;
        // The phone may cut the connections of an app that nobody sees.
        if (this.isInBackground) return this.queue.pause('background');
        // Another attempt would only hold up the plans that follow.
        const isLast = attempt === ATTEMPTS || failure instanceof NoSheetsException;
        logger.error(
          isLast ? `couldn't download plan ${id}` : `error downloading plan ${id}, retry in 20 sec`,
          failure,
        );
        if (isLast) return this.report([id], STATE.DOWNLOAD_ERROR);
        await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
      }
    }
  }

  /** A failure costs only space: the next download of the plan tries again. */
  private removeOutdated(id: string): Promise<void> {
    return this.parts.cacher
      .removeOutdated(id)
      .catch((failure: unknown) => logger.error('former versions of a plan were not removed', failure));
  }

  /** Begins with the sheets that have not failed in an earlier attempt, and adds to `broken` those that fail now. */
  private async download(id: string, signal: AbortSignal, broken: Set<string>): Promise<void> {
    const { cacher } = this.parts;
    const record = await cacher.getMetaDataRequest(id);
    // Whoever downloads a complete plan again has found it damaged.
    const isRepair = cacher.getPlanState(id).status === 'device';
    if (!record.sheets.length) throw new NoSheetsException('the plan has no sheets');
    const failures: unknown[] = [];
    for (const sheet of record.sheets.toSorted((a, b) => Number(broken.has(a.id)) - Number(broken.has(b.id)))) {
      if (!isRepair && cacher.getStatus(sheet.id) === 'device') continue;
      try {
        await this.downloadSheet(id, sheet, signal);
      } catch (failure) {
        broken.add(sheet.id);
        // One page that the server could not convert must not keep the others from the phone.
        if (failures.push(failure) === MOST_FAILURES) break;
      }
      if (signal.aborted) return;
    }
    if (failures.length) throw failures[0];
  }

  private async downloadSheet(planId: string, sheet: Sheet, signal: AbortSignal): Promise<void> {
    const { cacher, sheets } = this.parts;
    if (!sheet.urlConverted) throw new ClientException('missing sheet url');
    await sheets.loadSheet(StorageHelper.toStorageUrl(sheet.urlConverted), signal);
    // The last writes of a sheet may end after the abort, when the plan already has a new version.
    if (signal.aborted) return;
    cacher.addSheet(planId, sheet);
    cacher.getThumb(sheet, (image) => logger.info(`thumbnail: ${image}`));
  }

  private report(ids: readonly string[], state: DownloadState): void {
    const changed = ids.filter((id) => this.getPlanState(id) !== state);
    for (const id of ids) this.states.set(id, state);
    if (changed.length) this.parts.bus.trig(PlanBGLoaderEvents.changeDownloadState, changed);
  }
}

export const PlanBGLoader = new PlanBGLoaderClass();
