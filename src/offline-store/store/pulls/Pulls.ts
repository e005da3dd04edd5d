import { makePauses } from '~/kernel/async/makePauses';
import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { platform } from '~/kernel/base/platform';
import { latestOnly } from '~/kernel/values/latestOnly';
import { ParentRelations } from '~/kernel/values/objects/ParentRelations';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Fields } from '~/data/core/entity/fields';
import { DatabaseMarks } from '~/data/local-db/DatabaseMarks';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { BaseEventParser } from '~/data/sync/BaseEventParser';
import { cutIntoSlices, type EventSlice } from '~/data/sync/EventSlice';
import type { ParsedEvent } from '~/data/sync/ParsedEvent';
import type { ServerEvent } from '~/data/sync/ServerEvent';
import { WebsocketEventsHandler } from '~/data/sync/WebsocketEventsHandler';
import { Acl } from '~/access/Acl';
import { rightOf } from '~/access/rightOf';
import { EventType } from '~/vocabulary/EventType';
import { MspTasksEvents } from '~/vocabulary/events/entities/MspTasksEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { isObjectType, ObjectType } from '~/vocabulary/ObjectType';
import { mspTaskFields } from '../../ms-project/MspTask';
import { MspTaskCommandChannel } from '../../ms-project/MspTaskCommandChannel';
import { ProjectEntries } from '../../project-tree/ProjectEntries';
import { TREE_KINDS } from '../../project-tree/TREE_KINDS';
import { StoreDetector } from '../../storage/StoreDetector';
import type { StoreItem } from '../../storage/StoreItem';
import { withParent } from '../../storage/withParent';
import { Stream } from '../../stream/Stream';
import { EntitiesInChanges, type EntitiesInChangesClass } from './EntitiesInChanges';
import { MainCollections } from '../MainCollections';
import { makeReadAccessCheck } from '../makeReadAccessCheck';
import { ProjectsLoading } from './ProjectsLoading';
import type { PullData } from './PullData';
import { pullProcessors } from './PullDataProcessors';
import { readBranches } from '../readBranches';
import { recordCommand } from './recordCommand';
import { StoreModelController } from '../modes/StoreModelController';

/** These events name only the top item; its descendants have to be read from the server. */
const WITH_BRANCH = new Set<EventType>([
  EventType.RESTORE,
  EventType.CLONE,
  EventType.COPY,
  EventType.IMPORT,
  EventType.CONVERSION_FINISH,
]);
/** These events are recorded even if the item is not in the store. */
const ALWAYS_RECORDED = new Set<EventType>([EventType.CREATE, EventType.ARCHIVE, EventType.DELETE, EventType.RESTORE]);
const REMOVING = new Set<EventType>([EventType.ARCHIVE, EventType.DELETE]);

const { MSP_TASK, PROJECT } = ObjectType;
const ON_PLANS = new Set<string>([ObjectType.PLAN, ObjectType.SHEET]);
const ANNOUNCE: Partial<Record<string, () => void>> = {
  [ObjectType.PROJECT]: () => ProjectEntries.trigProjectUpdated(),
  [ObjectType.FOLDER]: () => ProjectEntries.trigFolderUpdated(),
  [ObjectType.PLAN]: () => ProjectEntries.trigPlanUpdated(),
};

/** A large branch is stored in batches with pauses between them, so that the page stays responsive. */
const ITEMS_PER_BATCH = 500;
/**
 * Requests have no time limit, so the next branch is read after this time even if the current one has no answer yet.
 */
const TURN_MS = 10_000;
/** The pause before unread types are read again doubles up to this: every open app asks the failing server for them. */
const LONGEST_PAUSE_MS = 300_000;
/** Each read takes several requests, and works and tasks are restored by the hundred. */
const BRANCHES_PER_READ = 100;
/**
 * By then, what was read is in the stored lists, also for a phone that is killed: it loses the last half minute of
 * local storage, or more.
 */
const SAVE_MS = 60_000;

const join = (types: readonly string[] = [], more: readonly string[]) => [...new Set([...types, ...more])];
const listBranchTypes = (kind: string) => [kind, ...ParentRelations.getDescendantTypes(kind)];

const logger = makeLogger('pulls');

type Granted = Readonly<Record<string, readonly string[]>>;

const real = {
  bus: Broadcast as EventBus,
  changes: EntitiesInChanges as EntitiesInChangesClass,
  collections: MainCollections as Pick<typeof MainCollections, 'has' | 'getEntity'>,
  isApplied: (kind: string) => pullProcessors.main.has(kind),
  apply: (kind: string, record: PullData): void => StoreModelController.execute('processPullData', [kind, record]),
  readBranches,
  awaitEndOfTurn: () => new Promise<void>((resolve) => setTimeout(resolve, TURN_MS)),
  awaitEndOfPause: (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms)),
  branchesPerRead: BRANCHES_PER_READ,
  mayRead: (type: ObjectType, path: string) => Acl.hasAccessByPath(rightOf(type, 'read'), path),
  loadAgain: () => ProjectsLoading.requestReload(),
  awaitStart: awaitStartContexts,
  stream: Stream as Pick<typeof Stream, 'bindOnGet' | 'bindProcessOfflineCmds' | 'echo'>,
  detector: StoreDetector as Pick<typeof StoreDetector, 'waitCmdUpdate' | 'updateLastWaitedCmd'>,
  /**
   * On a phone the types to read of branches that a new right has opened, by path. After a restart no event asks for
   * them again.
   */
  granted: platform.isNative ? DatabaseMarks.mark<Granted>('granted-branches') : undefined,
};

/**
 * Turns server events into change records, one for each kind and batch, and has the store apply them. Events that
 * arrive during the first load are buffered until it ends.
 */
export class PullsClass {
  private readonly parts: typeof real;
  private buffered: EventSlice[] | undefined = [];
  /** Events that are not applied yet: those of a long message take seconds. */
  private waiting: EventSlice[] = [];
  private isApplying = false;
  private applying: Promise<void> | undefined;
  /** Branches whose read has not begun: the types to read, by path. */
  private readonly queuedBranches = new Map<string, string[]>();
  /** Branches that were asked for and are not stored yet. */
  private readonly unreadBranches = new Set<string>();
  private isReading = false;
  /** The branches are queued that an earlier run of the app has left unread. */
  private isResumed = false;
  private pauseMs = TURN_MS;
  /** For each read that is under way, the events that have come since it began. */
  private readonly eventsDuringReads = new Set<ParsedEvent[]>();
  /** Parents of newly stored projects that are not in the store themselves: their kinds, by id. */
  private readonly missingParents = new Map<string, string>();
  private readonly sessions = latestOnly();
  private isCurrent = this.sessions.next();
  private readonly dropIfUnreadable = makeReadAccessCheck((lost) =>
    this.take(lost.map(({ id, type }) => ({ eventType: EventType.DELETE, context: type, data: { id } }))),
  );

  constructor(parts: Partial<typeof real> = {}) {
    this.parts = { ...real, ...parts };
  }

  install(): void {
    const { bus, stream } = this.parts;
    // The entity contexts take a moment longer, so the store is up to date when they announce a change.
    const handler = new WebsocketEventsHandler({ onMessage: (slices) => this.takeSlices(slices) }, fieldsOf, bus);
    this.parse = (event) => handler.getEventParser(event.objectType).parseEvent(event);
    stream.bindOnGet((_id, commands) => this.take((commands as unknown as ServerEvent[]).map(this.parse)));
    stream.bindProcessOfflineCmds((_id, commands) => {
      this.take(
        commands.flatMap(({ content }) =>
          MspTaskCommandChannel.isOfSchedule(content)
            ? MspTaskCommandChannel.toEvents(content)
            : this.parse(content.data as ServerEvent),
        ),
      );
    });
    bus.on([ProjectsLoadEvents.onStarted, ProjectsLoadEvents.onStopped, PurgeCacheEvents.onBeforePurge], () => {
      this.buffered = [];
      this.waiting = [];
      this.isApplying = false;
      this.missingParents.clear();
      this.queuedBranches.clear();
      for (const path of this.unreadBranches) this.noteBranchRead(path);
      this.isReading = false;
      this.eventsDuringReads.clear();
      this.isCurrent = this.sessions.next();
    });
    const { onAccessGrantedToContexts, onPersonalAccessGrantedToContexts } = PermissionEvents;
    bus.on([onAccessGrantedToContexts, onPersonalAccessGrantedToContexts], (types, path) => {
      this.queueBranch(path, types);
      const granted = this.parts.granted?.read();
      void this.parts.granted?.save({ ...granted, [path]: join(granted?.[path], types) });
      // The lists that are being loaded may be older than the right.
      if (!this.buffered) void this.readQueuedBranches();
    });
  }

  /** Buffers events until the next `startCommands`. */
  hold(): void {
    this.buffered ??= [];
  }

  /** Called when the first load has ended, with the commands that the server logged after it took the snapshot. */
  async startCommands(commands: readonly ServerEvent[]): Promise<void> {
    const { isCurrent } = this;
    // Parsing an event needs the field types, which the contexts know.
    await this.parts.awaitStart();
    if (!isCurrent()) return;
    const known = new Set(commands.map(({ id }) => id));
    const later = (this.buffered ?? []).map((slice) => () => slice().filter(({ id }) => !known.has(id!)));
    this.buffered = undefined;
    this.takeSlices([...cutIntoSlices(commands, (some) => some.map(this.parse)), ...later]);
    await this.applying;
    if (!isCurrent()) return;
    if (!this.isResumed)
      for (const [path, types] of Object.entries(this.parts.granted?.read() ?? {})) this.queueBranch(path, types);
    this.isResumed = true;
    void this.readQueuedBranches();
    // What was loaded is older than the changes that still wait to be sent.
    this.parts.stream.echo();
  }

  take(events: readonly ParsedEvent[]): void {
    this.takeSlices(cutIntoSlices(events, (some) => some));
  }

  /** Resolves when all events that have come so far are in the store. */
  async awaitUpdate(): Promise<void> {
    await this.applying;
  }

  private takeSlices(slices: readonly EventSlice[]): void {
    const target = this.buffered ?? this.waiting;
    for (const slice of slices) target.push(slice);
    if (!this.buffered && !this.isApplying) this.applying = this.applyWaiting();
  }

  /** A short message is in the store when this returns. */
  private async applyWaiting(): Promise<void> {
    const { isCurrent, waiting } = this;
    const pause = makePauses();
    this.isApplying = true;
    for (let slice = waiting.shift(); slice; slice = waiting.shift()) {
      try {
        this.process(slice());
      } catch (failure) {
        logger.error('events could not be applied', failure);
      }
      if (waiting.length) await pause();
      if (!isCurrent()) return;
    }
    this.isApplying = false;
  }

  private parse: (event: ServerEvent) => ParsedEvent = (event) => new BaseEventParser(fieldsOf).parseEvent(event);

  private process(events: readonly ParsedEvent[]): void {
    for (const log of this.eventsDuringReads) for (const event of events) log.push(event);
    this.applyAll(events);
  }

  private applyAll(events: readonly ParsedEvent[], { isReplay = false } = {}): void {
    const branches = new Map<string, string>();
    let batch = '';
    for (const { eventType, context: kind, data } of events) {
      if (!this.parts.isApplied(kind)) continue;
      const item: StoreItem = { type: kind, ...(data as StoreItem) };
      const isPlaced = Boolean(item.ancestry) && !ALWAYS_RECORDED.has(eventType);
      // A batch is applied kind by kind, not in the order of its commands: a plan moved out of a folder that is
      // archived in the same batch would be removed with it. So only moves to the same parent share a batch.
      const next = isPlaced ? kind + item.ancestry : '';
      if (next !== batch) this.flush();
      batch = next;
      const isStored = this.isStored(kind, item.id);
      if (isStored || ALWAYS_RECORDED.has(eventType)) this.record(eventType, item);
      if (isStored && isPlaced) this.dropIfUnreadable({ id: item.id, type: kind });
      // An unknown item may have been moved to a place that the user may read.
      if (WITH_BRANCH.has(eventType) || (isPlaced && !isStored)) branches.set(PathUtils.getEntityPath(item), kind);
    }
    this.flush();
    for (const [path, kind] of branches) {
      // The event has queued its branch when it first came. It is needed again only if the replay has removed it.
      if (isReplay && this.isStored(kind, PathUtils.getLastPathChunk(path).id!)) continue;
      this.queueBranch(path, listBranchTypes(kind));
    }
    void this.readQueuedBranches();
  }

  private record(command: EventType, item: StoreItem): void {
    const { changes, collections, mayRead } = this.parts;
    const enter = (what: EventType, fields = item) => recordCommand(changes.ofKind(item.type!), what, fields);
    const { ancestry, parentId, parentType } = withParent(item);
    if (!ancestry || !parentId || !parentType || !collections.has(parentType) || REMOVING.has(command))
      return enter(command);
    // The stored parent's path wins over the command's: the command may be older than a branch that was read since.
    const parent = collections.getEntity(parentId, parentType);
    if (parent) return enter(command, { ...item, ancestry: PathUtils.getEntityPath(parent) });
    if (item.type === ObjectType.PROJECT && parentType === item.type) this.missingParents.set(parentId, parentType);
    // A readable plan that is missing was either removed, or its branch is still to be read and will include this item.
    const isLost =
      ON_PLANS.has(parentType) && !this.isStored(parentType, parentId) && mayRead(ObjectType.PLAN, ancestry);
    enter(isLost ? EventType.DELETE : command);
  }

  /** The ancestors of a readable project may be unreadable themselves. Only a full load returns those. */
  private reloadIfParentsAreMissing(): void {
    const isCutOff = [...this.missingParents].some(([id, kind]) => !this.isStored(kind, id));
    this.missingParents.clear();
    if (isCutOff) this.parts.loadAgain();
  }

  /** True for kinds without a lookup, so that all their changes are recorded. */
  private isStored(kind: string, id: string): boolean {
    const { changes, collections } = this.parts;
    return !collections.has(kind) || Boolean(collections.getEntity(id, kind) ?? changes.ofKind(kind).getUpdate(id));
  }

  private flush(): void {
    for (const [kind, changes] of this.parts.changes) {
      if (changes.isEmpty()) continue;
      try {
        this.parts.apply(kind, changes.getData());
      } catch (failure) {
        logger.error(`changes of type ${kind} could not be applied`, failure);
      }
      changes.clear();
    }
  }

  private readSoon(paths: readonly string[], types: readonly string[]): void {
    for (const path of paths) this.queueBranch(path, types);
    void this.readQueuedBranches();
  }

  private queueBranch(path: string, types: readonly string[]): void {
    const { queuedBranches } = this;
    queuedBranches.set(path, join(queuedBranches.get(path), types));
    // Until the branch is stored, a restart has to read the event again that has asked for it.
    this.unreadBranches.add(path);
    this.parts.detector.waitCmdUpdate(path);
  }

  /**
   * Never reads in parallel. Every read ends by replaying the events that came during it, and a replayed event may ask
   * for its branch again. Here it finds that branch still queued; with parallel reads it would start one more, and
   * their number would multiply. Reading in turn also keeps the requests of the user from queueing behind hundreds of
   * these.
   */
  private async readQueuedBranches(): Promise<void> {
    const { isCurrent, queuedBranches } = this;
    if (this.isReading) return;
    this.isReading = true;
    while (queuedBranches.size) {
      const paths = this.findNextBranches();
      const types = new Set(paths.flatMap((path) => queuedBranches.get(path)!));
      for (const path of paths) queuedBranches.delete(path);
      await Promise.race([this.loadBranches(paths, [...types]), this.parts.awaitEndOfTurn()]);
      if (!isCurrent()) return;
    }
    this.isReading = false;
    this.reloadIfParentsAreMissing();
  }

  /** Branches of one type are read together, if possible: somebody may have restored a hundred works at once. */
  private findNextBranches(): string[] {
    const queued = [...this.queuedBranches.keys()];
    const first = queued.find((each) => !this.isStoredPlan(each)) ?? queued[0]!;
    if (!this.isReadInLevels(first)) return [first];
    const { type } = PathUtils.getLastPathChunk(first);
    const alike: string[] = [];
    // Ten thousand may be queued, so it looks only as far as it has to.
    for (let at = queued.indexOf(first); at < queued.length && alike.length < this.parts.branchesPerRead; at++) {
      const path = queued[at]!;
      if (PathUtils.getLastPathChunk(path).type === type && this.isReadInLevels(path)) alike.push(path);
    }
    return alike;
  }

  /** What lies in a folder or plan that the user may not read is found only by a read of the whole branch. */
  private isReadInLevels(path: string): boolean {
    const types = listBranchTypes(PathUtils.getLastPathChunk(path).type ?? '');
    const queued = this.queuedBranches.get(path)!;
    return types.every(
      (type) => queued.includes(type) && (!TREE_KINDS.includes(type) || this.parts.mayRead(type as ObjectType, path)),
    );
  }

  private noteBranchRead(path: string): void {
    // Asked for again meanwhile, perhaps with other types.
    if (this.queuedBranches.has(path)) return;
    this.unreadBranches.delete(path);
    this.parts.detector.updateLastWaitedCmd(path);
    if (this.parts.granted?.read()?.[path])
      void this.parts.awaitEndOfPause(SAVE_MS).then(() => this.forgetGranted(path));
  }

  private forgetGranted(path: string): void {
    const { [path]: _, ...others } = this.parts.granted!.read() ?? {};
    if (!this.unreadBranches.has(path)) void this.parts.granted!.save(others);
  }

  /**
   * A plan that is in the store already has just been converted, and lacks only its sheets. These come by the hundred,
   * so they are read last.
   */
  private isStoredPlan(path: string): boolean {
    const { id, type } = PathUtils.getLastPathChunk(path);
    return type === ObjectType.PLAN && this.isStored(type, id!);
  }

  private async loadBranches(paths: readonly string[], types: readonly string[]): Promise<void> {
    const eventsDuringRead: ParsedEvent[] = [];
    this.eventsDuringReads.add(eventsDuringRead);
    try {
      await this.readAndStore(paths, types, eventsDuringRead);
    } catch (failure) {
      logger.error(`${paths.join()} could not be applied`, failure);
    }
    this.eventsDuringReads.delete(eventsDuringRead);
  }

  private async readAndStore(
    paths: readonly string[],
    types: readonly string[],
    eventsDuringRead: ParsedEvent[],
  ): Promise<void> {
    const { isCurrent } = this;
    const readTypes = types.filter(isObjectType).filter((type) => this.parts.isApplied(type) && type !== MSP_TASK);
    const found = await this.parts.readBranches(paths, readTypes);
    // The server will not repeat the event.
    const readAgain = (again: readonly string[]) => {
      if (isCurrent()) this.readSoon(paths, again);
    };
    if (!found) {
      // A request without an answer is always followed by a connection check.
      this.parts.bus.one(OnlineCheckEvents.checked, () => readAgain(types));
      return;
    }
    const { items, unreadTypes } = found;
    const pause = makePauses();
    for (const [index, item] of items.entries()) {
      if (!isCurrent()) return;
      this.record(EventType.CREATE, { ...item, archivedDate: null });
      // `record` looks up the item's parent, so each level of the tree is stored before the next one.
      const isLevelDone = items[index + 1]?.ancestry?.length !== item.ancestry?.length;
      if (!isLevelDone && (index + 1) % ITEMS_PER_BATCH) continue;
      this.flush();
      await pause();
    }
    if (!isCurrent()) return;
    // The server gives schedules only with all other data. The user may have had the right to read them before the one
    // to their project.
    const hasSchedules = types.includes(PROJECT) && paths.some((path) => this.parts.mayRead(MSP_TASK, path));
    if (hasSchedules || types.includes(MSP_TASK)) this.parts.bus.trig(MspTasksEvents.onOutdated);
    if (!unreadTypes.length) for (const path of paths) this.noteBranchRead(path);
    // The answer may be older than these events, and would have undone them.
    this.applyAll(eventsDuringRead, { isReplay: true });
    // The lists were notified of the event before these items were in the store.
    for (const type of new Set(items.map((item) => item.type!))) ANNOUNCE[type]?.();
    // Several branches can be read together only with all their types.
    const unread = unreadTypes.length && paths.length > 1 ? types : unreadTypes;
    if (unread.length) void this.parts.awaitEndOfPause(this.pauseMs).then(() => readAgain(unread));
    this.pauseMs = unreadTypes.length ? Math.min(this.pauseMs * 2, LONGEST_PAUSE_MS) : TURN_MS;
  }
}

export const Pulls = new PullsClass();

function fieldsOf(type: string): Fields | undefined {
  let fields: Fields | undefined = type === MSP_TASK ? mspTaskFields : undefined;
  DomainContextProvider.forEachContext((context, name) => {
    if (name === type) fields = context.fields;
  });
  return fields;
}
