import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import type { StoredPath } from '~/kernel/device/files/FileApi';
import { ImageLoaderEngine } from '~/kernel/images/ImageLoaderEngine';
import { StorageHelper } from '~/kernel/storage/StorageHelper';
import { StringPathHelper } from '~/kernel/storage/StringPathHelper';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import type { Plan } from '~/entities/plan/Plan';
import type { Sheet } from '~/entities/sheet/Sheet';
import { PersistedItems } from '~/offline-store/storage/PersistedItems';
import type { QueueEntry } from '~/offline-store/storage/QueueBuffer';
import { QueueStorage } from '~/offline-store/storage/QueueStorage';
import { type QueueWorld, queueWorld } from '~/offline-store/storage/queueWorld';
import { phoneLists } from '~/offline-store/storage/phoneLists';
import { PlanSheetCacherEvents } from '~/vocabulary/events/plans/PlanSheetCacherEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PlanChunksCacher } from './PlanChunksCacher';

/** "cloud" is a plan that nobody has asked for, "download" one of which something is missing. */
export type CacheStatus = 'cloud' | 'download' | 'device';

/** A plan that the user wants on the device. */
interface KeptPlan {
  id: string;
  version?: string;
  totalSheets: number;
  /** The converted folder of each sheet whose files are all on the device. A new version has new folders. */
  cachedSheets: Readonly<Record<string, string>>;
  /**
   * By folder, the sheets of former versions, the oldest first. The newest drawing of a sheet can be opened until the
   * new version is there.
   */
  former?: Readonly<Record<string, string>>;
}

/** In numbers of sheets. */
export interface PlanState {
  id: string;
  status: CacheStatus;
  cachedSheets: number;
  totalSheets: number;
}

export interface PlanRecord {
  plan: Plan;
  sheets: readonly Sheet[];
}

async function readPlan(id: string): Promise<PlanRecord | undefined> {
  const plan = await DomainContextProvider.queryByType(ObjectType.PLAN).getById(id);
  if (!plan) return undefined;
  const below = SpecificationUtils.findByAncestry(PathUtils.getEntityPath(plan));
  return { plan, sheets: await DomainContextProvider.queryByType(ObjectType.SHEET).getWhere(below) };
}

/** Knows which plans are kept on the device, and which of their sheets are complete. */
export class PlanSheetCacherClass {
  /** Resolves when the plans of the last run are known. */
  readonly restored: Promise<void>;
  private tellRestored = () => {};
  private readonly plans = new PersistedItems<KeptPlan>();
  /** The folders of each plan that was asked for in this run, whether complete or still being written. */
  private readonly wanted = new Map<string, readonly string[]>();

  constructor(
    private readonly bus: EventBus = Broadcast,
    private readonly read = readPlan,
    private readonly world: QueueWorld = queueWorld,
    private readonly files: Pick<typeof PlanChunksCacher, 'removeSheet' | 'removeEarlier'> = PlanChunksCacher,
    /** If the web view is killed, `plans` goes back by half a minute or more, and lacks what was chosen since. */
    private readonly chosen: Pick<typeof phoneLists.plans, 'read' | 'change'> = phoneLists.plans,
  ) {
    this.restored = new Promise((resolve) => (this.tellRestored = resolve));
  }

  install(): void {
    const onStarted = (stored: readonly QueueEntry[]) => {
      this.plans.restore((stored as KeptPlan[]).flatMap(readStored));
      if (this.plans.length < stored.length) void this.cleanAfterUpdate();
      void this.chosen.read().then((ids) => {
        this.addPlans(ids);
        this.tellRestored();
      });
    };
    this.plans.useStorage(new QueueStorage('plan-sheet-cacher', { max: 50, autoStart: true, onStarted }, this.world));
    this.bus.on(PurgeCacheEvents.onBeforePurge, () => this.dropCache());
  }

  /** Notes which plans the user wants on the device, so that a restart continues with them. */
  addPlans(ids: readonly string[]): void {
    const added = ids.filter((id) => !this.plans.has(id));
    for (const id of added) this.put({ id, totalSheets: 0, cachedSheets: {} });
    if (added.length) void this.chosen.change((known) => [...new Set([...known, ...added])]);
  }

  /** Reads a plan with its sheets, and notes what the device lacks. Rejects if that fails, also for a removed plan. */
  async getMetaDataRequest(id: string): Promise<PlanRecord> {
    this.addPlans([id]);
    const record = await this.read(id);
    if (!record) throw new Error('no such plan');
    const { plan, sheets } = record;
    const known = this.plans.get(id);
    if (!known) throw new Error('the plans were purged meanwhile');
    this.wanted.set(
      id,
      sheets.flatMap(({ urlConverted }) => urlConverted ?? []),
    );
    const kept = sheets.filter((sheet) => sheet.urlConverted && known.cachedSheets[sheet.id] === sheet.urlConverted);
    const cachedSheets = Object.fromEntries(kept.map((sheet) => [sheet.id, sheet.urlConverted!]));
    const dropped = Object.entries(known.cachedSheets).filter(([sheetId]) => !(sheetId in cachedSheets));
    const former = { ...known.former, ...Object.fromEntries(dropped.map(([sheetId, folder]) => [folder, sheetId])) };
    this.put({ id, version: plan.version, totalSheets: sheets.length, cachedSheets, former });
    return record;
  }

  /** Call this when all files of the sheet have been written. */
  addSheet(planId: string, { id, urlConverted = '' }: Sheet): void {
    const plan = this.plans.get(planId);
    if (!plan) return;
    const wasComplete = isComplete(plan);
    const changed = this.put({ ...plan, cachedSheets: { ...plan.cachedSheets, [id]: urlConverted } });
    this.bus.trig(PlanSheetCacherEvents.onSheetCached, id, planId);
    if (!wasComplete && isComplete(changed)) this.bus.trig(PlanSheetCacherEvents.onPlanCached, planId);
  }

  /** Removes the files of former versions. Copies of a plan may share a folder, so those in use stay. */
  async removeOutdated(id: string): Promise<void> {
    const plan = this.plans.get(id);
    const folders = Object.keys(plan?.former ?? {});
    if (!plan || !folders.length) return;
    for (const folder of folders) {
      if (!this.isInUse(folder, plan)) await this.files.removeSheet(StorageHelper.toStorageUrl(folder));
    }
    // Unless a purge has dropped it meanwhile.
    if (this.plans.get(id) !== plan) return;
    // Another version may have come meanwhile, and the present one is a former one now.
    const former = Object.entries(plan.former!).filter(([folder]) => !folders.includes(folder));
    this.put({ ...plan, former: Object.fromEntries(former) });
  }

  /** The ids of the plans that hold other folders of these sheets, or none: a moved plan is read before its sheets. */
  findOutdated(sheets: readonly (Pick<Sheet, 'id'> & Partial<Pick<Sheet, 'urlConverted'>>)[]): string[] {
    const folders = new Map(sheets.map(({ id, urlConverted }) => [id, urlConverted]));
    const isOutdated = ({ cachedSheets, former = {} }: KeptPlan) =>
      [...Object.values(former), ...Object.keys(cachedSheets)].some(
        (id) => (folders.get(id) ?? cachedSheets[id]) !== cachedSheets[id],
      );
    return [...this.plans].filter(isOutdated).map(({ id }) => id);
  }

  /** The folder of the former version, for a sheet whose present version is not on the device yet. */
  getFormerFolder({ id, urlConverted = '' }: Sheet): string | undefined {
    if (this.getFolders().has(urlConverted)) return undefined;
    const findNewest = ({ cachedSheets, former = {} }: KeptPlan) =>
      cachedSheets[id] ?? Object.keys(former).findLast((folder) => former[folder] === id);
    return [...this.plans].map(findNewest).find(Boolean);
  }

  /** Answers with a CSS value, or with an empty text if there is no picture. */
  getThumb({ urlConverted }: Sheet, callback: (image: string) => void): void {
    const address = StorageHelper.toStorageUrl(`${urlConverted}/thumbnail.png`);
    // Without a copy to make, the element that shows the picture may load it itself.
    if (!ImageLoaderEngine.getCacheModule().enable()) return callback(`url(${address})`);
    const load = (path: StoredPath, onFail: () => void) =>
      ImageLoaderEngine.load(path, (failed, { src }) => (failed ? onFail() : callback(`url(${src})`)));
    // If the phone cannot store the picture, it may still show the server's.
    load(new StringPathHelper(address), () => load(address, () => callback('')));
  }

  getPlanState(id: string): PlanState {
    const plan = this.plans.get(id);
    if (!plan) return { id, status: 'cloud', cachedSheets: 0, totalSheets: 0 };
    const cachedSheets = Object.keys(plan.cachedSheets).length;
    return { id, status: isComplete(plan) ? 'device' : 'download', cachedSheets, totalSheets: plan.totalSheets };
  }

  /** Takes the id of a plan or of a sheet. */
  getStatus(id: string): CacheStatus {
    if (this.plans.has(id)) return this.getPlanState(id).status;
    return [...this.plans].some(({ cachedSheets }) => id in cachedSheets) ? 'device' : 'cloud';
  }

  /** Visits each plan and, after it, its sheets on the device. */
  walkInStatuses(visit: (id: string, status: CacheStatus) => void): void {
    for (const { id, cachedSheets } of [...this.plans]) {
      for (const item of [id, ...Object.keys(cachedSheets)]) visit(item, this.getStatus(item));
    }
  }

  walkInCachedPlans(visit: (state: PlanState, version?: string) => void): void {
    for (const { id, version } of [...this.plans]) visit(this.getPlanState(id), version);
  }

  /** Whether the user wants the plan on the device. */
  planIsCached(id: string): boolean {
    return this.plans.has(id);
  }

  dropCache(): void {
    this.plans.clear();
    this.wanted.clear();
  }

  /** Whether any plan needs the folder, for a present version, a former one, or a download that is under way. */
  private isInUse(folder: string, { id }: KeptPlan): boolean {
    const formerOfOthers = [...this.plans].flatMap((each) => (each.id === id ? [] : Object.keys(each.former ?? {})));
    return [...this.getFolders(), ...formerOfOthers, ...[...this.wanted.values()].flat()].includes(folder);
  }

  /** The folders of the present versions that are complete on the device. */
  private getFolders(): ReadonlySet<string> {
    return new Set([...this.plans].flatMap(({ cachedSheets }) => Object.values(cachedSheets)));
  }

  /** The list is stored anew at the end, so that an interrupted removal is repeated. */
  private async cleanAfterUpdate(): Promise<void> {
    await this.world.awaitIdle();
    await this.files.removeEarlier();
    this.plans.flush();
  }

  private put(plan: KeptPlan): KeptPlan {
    const kept = this.plans.put(plan);
    this.plans.save([kept]);
    return kept;
  }
}

const isComplete = ({ cachedSheets, totalSheets }: KeptPlan) =>
  totalSheets > 0 && Object.keys(cachedSheets).length === totalSheets;

/**
 * Earlier versions of the app also listed what had only been opened, with a status, and noted no folders. Plans that
 * were complete are downloaded anew. Their records may keep the status until the list is stored anew.
 */
function readStored(plan: KeptPlan): KeptPlan[] {
  if (!('status' in plan) || plan.former) return [plan];
  return isComplete(plan) ? [{ id: plan.id, totalSheets: 0, cachedSheets: {} }] : [];
}

export const PlanSheetCacher = new PlanSheetCacherClass();
