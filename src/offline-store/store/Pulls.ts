import { makePauses } from '~/kernel/async/makePauses';
import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { latestOnly } from '~/kernel/values/latestOnly';
import { ParentRelations } from '~/kernel/values/ParentRelations';
import { PathUtils } from '~/kernel/values/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Fields } from '~/data/core/fields';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { BaseEventParser } from '~/data/sync/BaseEventParser';
import type { ParsedEvent } from '~/data/sync/ParsedEvent';
import type { ServerEvent } from '~/data/sync/ServerEvent';
import { WebsocketEventsHandler } from '~/data/sync/WebsocketEventsHandler';
import { Acl } from '~/access/Acl';
import { EventType } from '~/vocabulary/EventType';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { PermissionEvents } from '~/vocabulary/events/PermissionEvents';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { ProjectEntries } from '../project-tree/ProjectEntries';
import type { StoreItem } from '../storage/StoreItem';
import { withParent } from '../storage/withParent';
import { Stream } from '../stream/Stream';
import { EntitiesInChanges, type EntitiesInChangesClass } from './EntitiesInChanges';
import { MainCollections } from './MainCollections';
import { makeSightCheck } from './makeSightCheck';
import { ProjectsLoading } from './ProjectsLoading';
import type { PullData } from './PullData';
import { pullProcessors } from './PullDataProcessors';
import { readBranch } from './readBranch';
import { recordCommand } from './recordCommand';
import { StoreModelController } from './StoreModelController';

/** One event tells of an item that comes with all that lies below it. */
const WITH_BRANCH = new Set<EventType>([
  EventType.RESTORE,
  EventType.CLONE,
  EventType.COPY,
  EventType.IMPORT,
  EventType.CONVERSION_FINISH,
]);
/** These tell all there is to know, whether the item is here or not. */
const COMPLETE = new Set<EventType>([EventType.CREATE, EventType.ARCHIVE, EventType.DELETE, EventType.RESTORE]);
const REMOVING = new Set<EventType>([EventType.ARCHIVE, EventType.DELETE]);

const ON_PLANS = new Set<string>([ObjectType.PLAN, ObjectType.SHEET]);
const ANNOUNCE: Partial<Record<string, () => void>> = {
  [ObjectType.PROJECT]: () => ProjectEntries.trigProjectUpdated(),
  [ObjectType.FOLDER]: () => ProjectEntries.trigFolderUpdated(),
  [ObjectType.PLAN]: () => ProjectEntries.trigPlanUpdated(),
};

/** So many items are handed on together. */
const PIECE = 500;

const logger = makeLogger('pulls');

const real = {
  bus: Broadcast as EventBus,
  changes: EntitiesInChanges as EntitiesInChangesClass,
  collections: MainCollections as Pick<typeof MainCollections, 'has' | 'getEntity'>,
  isApplied: (kind: string) => pullProcessors.main.has(kind),
  apply: (kind: string, record: PullData): void => StoreModelController.execute('processPullData', [kind, record]),
  readBranch,
  mayReadPlans: (path: string) => Acl.hasAccessByPath('plan.read', path),
  loadAgain: () => ProjectsLoading.startLoad(),
  awaitStart: awaitStartContexts,
  stream: Stream as Pick<typeof Stream, 'bindOnGet' | 'bindProcessOfflineCmds'>,
};

/**
 * Turns what the servers tell into change records, one for each kind and batch, and has the store apply them. What comes
 * before the first load has ended waits for it.
 */
export class PullsClass {
  private readonly parts: typeof real;
  private waiting: ParsedEvent[] | undefined = [];
  /** For each branch that is being read, what has been told since. */
  private readonly readings = new Set<ParsedEvent[]>();
  /** Of projects that have come; by id, with their kinds. */
  private readonly missingParents = new Map<string, string>();
  private readonly sessions = latestOnly();
  private isCurrent = this.sessions.next();
  private readonly checkSight = makeSightCheck((lost) =>
    this.take(lost.map(({ id, type }) => ({ eventType: EventType.DELETE, context: type, data: { id } }))),
  );

  constructor(parts: Partial<typeof real> = {}) {
    this.parts = { ...real, ...parts };
  }

  install(): void {
    const { bus, stream } = this.parts;
    // The entity contexts take a moment longer, so the store is up to date when they announce a change.
    const onMessage = (_address: string, events: readonly ParsedEvent[]) => this.take(events);
    const handler = new WebsocketEventsHandler({ onMessage, onOpen() {} }, fieldsOf, bus);
    this.parse = (event) => handler.getEventParser(event.objectType).parseEvent(event);
    stream.bindOnGet((_id, commands) => this.take((commands as unknown as ServerEvent[]).map(this.parse)));
    stream.bindProcessOfflineCmds((_id, commands) => {
      this.take(commands.map(({ content }) => this.parse(content.data as ServerEvent)));
    });
    bus.on([ProjectsLoadEvents.onStarted, ProjectsLoadEvents.onStopped, PurgeCacheEvents.onBeforePurge], () => {
      this.waiting = [];
      this.missingParents.clear();
      this.isCurrent = this.sessions.next();
    });
    const { onAccessGrantedToContexts, onPersonalAccessGrantedToContexts } = PermissionEvents;
    bus.on([onAccessGrantedToContexts, onPersonalAccessGrantedToContexts], (types, path) => {
      if (!this.waiting) void this.addBranch(path, types);
    });
  }

  /** The first load has ended: here is what has happened since the server collected its data. */
  async startCommands(commands: readonly ServerEvent[]): Promise<void> {
    const { isCurrent } = this;
    // Only then are the types of the fields known.
    await this.parts.awaitStart();
    if (!isCurrent()) return;
    const known = new Set(commands.map(({ id }) => id));
    const later = (this.waiting ?? []).filter(({ id }) => !known.has(id!));
    this.waiting = undefined;
    this.process([...commands.map(this.parse), ...later]);
  }

  take(events: readonly ParsedEvent[]): void {
    if (this.waiting) this.waiting = this.waiting.concat(events);
    else this.process(events);
  }

  private parse: (event: ServerEvent) => ParsedEvent = (event) => new BaseEventParser(fieldsOf).parseEvent(event);

  private process(events: readonly ParsedEvent[]): void {
    for (const meanwhile of this.readings) for (const event of events) meanwhile.push(event);
    this.applyAll(events);
  }

  private applyAll(events: readonly ParsedEvent[]): void {
    const branches = new Map<string, string>();
    let batch = '';
    for (const { eventType, context: kind, data } of events) {
      if (!this.parts.isApplied(kind)) continue;
      const item: StoreItem = { type: kind, ...(data as StoreItem) };
      const isPlaced = Boolean(item.ancestry) && !COMPLETE.has(eventType);
      // A batch is applied kind by kind, not in the order of its commands. A plan that has left its folder would go with
      // it, and a path would be out of date. So only moves to one and the same place share a batch.
      const next = isPlaced ? kind + item.ancestry : '';
      if (next !== batch) this.deliver();
      batch = next;
      const isHere = this.isHere(kind, item.id);
      if (isHere || COMPLETE.has(eventType)) this.record(eventType, item);
      if (isHere && isPlaced) this.checkSight({ id: item.id, type: kind });
      // Something that was out of the user's sight may have come into it.
      if (WITH_BRANCH.has(eventType) || (isPlaced && !isHere)) branches.set(PathUtils.getEntityPath(item), kind);
    }
    this.deliver();
    for (const [path, kind] of branches) void this.addBranch(path, [kind, ...ParentRelations.getDescendantTypes(kind)]);
    if (!this.readings.size) this.checkWays();
  }

  private record(command: EventType, item: StoreItem): void {
    const { changes, collections, mayReadPlans } = this.parts;
    const enter = (what: EventType, fields = item) => recordCommand(changes.ofKind(item.type!), what, fields);
    const { ancestry, parentId, parentType } = withParent(item);
    if (!ancestry || !parentId || !parentType || !collections.has(parentType) || REMOVING.has(command))
      return enter(command);
    // The path is that of the parent as it is held here: a command may be older than a branch that has been read.
    const parent = collections.getEntity(parentId, parentType);
    if (parent) return enter(command, { ...item, ancestry: PathUtils.getEntityPath(parent) });
    if (item.type === ObjectType.PROJECT && parentType === item.type) this.missingParents.set(parentId, parentType);
    // A plan that is missing although it may be read is gone, or still on its way and brings the item along.
    const isLost = ON_PLANS.has(parentType) && !this.isHere(parentType, parentId) && mayReadPlans(ancestry);
    enter(isLost ? EventType.DELETE : command);
  }

  /** Only a full load brings the projects that lead to a readable one but may not be read themselves. */
  private checkWays(): void {
    const isCutOff = [...this.missingParents].some(([id, kind]) => !this.isHere(kind, id));
    this.missingParents.clear();
    if (isCutOff) this.parts.loadAgain();
  }

  /** Kinds that can't be looked up take every change. */
  private isHere(kind: string, id: string): boolean {
    const { changes, collections } = this.parts;
    return !collections.has(kind) || Boolean(collections.getEntity(id, kind) ?? changes.ofKind(kind).getUpdate(id));
  }

  private deliver(): void {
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

  private async addBranch(path: string, types: readonly string[]): Promise<void> {
    const { isCurrent } = this;
    const meanwhile: ParsedEvent[] = [];
    this.readings.add(meanwhile);
    const items = await this.parts.readBranch(path, [...new Set(types)].filter(this.parts.isApplied));
    if (!items) {
      this.readings.delete(meanwhile);
      // The event will not be told again. A request without an answer is always followed by a check of the connection.
      this.parts.bus.one(OnlineCheckEvents.checked, () => void (isCurrent() && this.addBranch(path, types)));
      return;
    }
    const pause = makePauses();
    for (const [index, item] of items.entries()) {
      if (!isCurrent()) break;
      this.record(EventType.CREATE, { ...item, archivedDate: null });
      // Each level is there before the next one asks for its path.
      const isLevelDone = items[index + 1]?.ancestry?.length !== item.ancestry?.length;
      if (!isLevelDone && (index + 1) % PIECE) continue;
      this.deliver();
      await pause();
    }
    this.readings.delete(meanwhile);
    if (!isCurrent()) return;
    // The answer may be older than what has been told since it was asked for.
    this.applyAll(meanwhile);
    // The lists have heard of the command before its items were here.
    for (const type of new Set(items.map((item) => item.type!))) ANNOUNCE[type]?.();
  }
}

export const Pulls = new PullsClass();

function fieldsOf(type: string): Fields | undefined {
  let fields: Fields | undefined;
  DomainContextProvider.forEachContext((context, name) => {
    if (name === type) fields = context.fields;
  });
  return fields;
}
