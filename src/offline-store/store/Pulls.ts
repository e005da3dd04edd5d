import { makePauses } from '~/kernel/async/makePauses';
import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { latestOnly } from '~/kernel/values/latestOnly';
import { ParentRelations } from '~/kernel/values/ParentRelations';
import { PathUtils } from '~/kernel/values/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Fields } from '~/data/core/fields';
import type { PlainItem } from '~/data/core/PlainItem';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { BaseEventParser } from '~/data/sync/BaseEventParser';
import type { ParsedEvent } from '~/data/sync/ParsedEvent';
import type { ServerEvent } from '~/data/sync/ServerEvent';
import { WebsocketEventsHandler } from '~/data/sync/WebsocketEventsHandler';
import { EventType } from '~/vocabulary/EventType';
import { PermissionEvents } from '~/vocabulary/events/PermissionEvents';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import type { StoreItem } from '../storage/StoreItem';
import { Stream } from '../stream/Stream';
import type { BaseChangesAccumulator } from './BaseChangesAccumulator';
import { EntitiesInChanges, type EntitiesInChangesClass } from './EntitiesInChanges';
import { MainCollections } from './MainCollections';
import type { PullData } from './PullData';
import { pullProcessors } from './PullDataProcessors';
import { readBranch } from './readBranch';
import { StoreModelController } from './StoreModelController';

type Change = PlainItem & { id: string };
type Operation = (changes: BaseChangesAccumulator, item: Change) => void;

const change: Operation = (changes, item) => changes.updateItem(item, item.id);

const OPERATIONS: Partial<Record<EventType, Operation>> = {
  CREATE: (changes, item) => changes.addItem(item),
  UPDATE: change,
  CONVERSION_FINISH: change,
  AVATAR_UPDATE: change,
  ARCHIVE: (changes, { id }) => changes.deleteItems(id),
  DELETE(changes, { id }) {
    changes.deleteItems(id);
    changes.eraseItems(id);
  },
  RESTORE: (changes, { id }) => changes.restoreItems(id),
  MOVE(changes, { id, ancestry }) {
    const parent = PathUtils.getLastPathChunk(ancestry as string);
    changes.moveItems({
      ids: [id],
      parentId: parent.id ?? '',
      parentType: parent.type ?? '',
      parentPath: ancestry as string,
    });
  },
};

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

/** So many items are handed on together. */
const PIECE = 500;

const logger = makeLogger('pulls');

const real = {
  bus: Broadcast as EventBus,
  changes: EntitiesInChanges as EntitiesInChangesClass,
  collections: MainCollections as Pick<typeof MainCollections, 'has' | 'getEntity'>,
  isApplied: (kind: string) => pullProcessors.main.has(kind),
  apply: (kind: string, record: PullData): void => StoreModelController.execute('processPullData', [kind, record]),
  readBranch: readBranch as (path: string, type: string) => Promise<StoreItem[]>,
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
  private readonly sessions = latestOnly();
  private isCurrent = this.sessions.next();

  constructor(parts: Partial<typeof real> = {}) {
    this.parts = { ...real, ...parts };
  }

  install(): void {
    const { bus, stream } = this.parts;
    // Stands before the entity contexts, so that the store is up to date when they announce a change.
    const onMessage = (_address: string, events: readonly ParsedEvent[]) => this.take(events);
    const handler = new WebsocketEventsHandler({ onMessage, onOpen() {} }, fieldsOf, bus);
    this.parse = (event) => handler.getEventParser(event.objectType).parseEvent(event);
    stream.bindOnGet((_id, commands) => this.take((commands as unknown as ServerEvent[]).map(this.parse)));
    stream.bindProcessOfflineCmds((_id, commands) => {
      this.take(commands.map(({ content }) => this.parse(content.data as ServerEvent)));
    });
    bus.on([ProjectsLoadEvents.onStarted, ProjectsLoadEvents.onStopped], () => {
      this.waiting = [];
      this.isCurrent = this.sessions.next();
    });
    const { onAccessGrantedToContexts, onPersonalAccessGrantedToContexts } = PermissionEvents;
    bus.on([onAccessGrantedToContexts, onPersonalAccessGrantedToContexts], (types: string[], path: string) => {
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
    if (this.waiting) this.waiting.push(...events);
    else this.process(events);
  }

  private parse: (event: ServerEvent) => ParsedEvent = (event) => new BaseEventParser(fieldsOf).parseEvent(event);

  private process(events: readonly ParsedEvent[]): void {
    const branches = new Map<string, string>();
    for (const { eventType, context: kind, data } of events) {
      if (!this.parts.isApplied(kind)) continue;
      const item: Change = { type: kind, ...(data as Change) };
      const changes = this.parts.changes.ofKind(kind);
      const isHere = this.isHere(kind, item.id) || Boolean(changes.getUpdate(item.id));
      if (isHere || COMPLETE.has(eventType)) OPERATIONS[eventType]?.(changes, item);
      // Something that was out of the user's sight may have come into it.
      const isArrival = !isHere && item.ancestry && !COMPLETE.has(eventType);
      if (WITH_BRANCH.has(eventType) || isArrival) branches.set(PathUtils.getEntityPath(item), kind);
    }
    this.deliver();
    for (const [path, kind] of branches) void this.addBranch(path, [kind, ...ParentRelations.getDescendantTypes(kind)]);
  }

  /** Kinds that can't be looked up take every change. */
  private isHere(kind: string, id: string): boolean {
    const { collections } = this.parts;
    return !collections.has(kind) || Boolean(collections.getEntity(id, kind));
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
    const pause = makePauses();
    for (const type of new Set(types)) {
      if (!this.parts.collections.has(type)) continue;
      const items = await this.parts.readBranch(path, type);
      for (let start = 0; start < items.length; start += PIECE) {
        await pause();
        if (!isCurrent()) return;
        this.parts.changes.ofKind(type).addItems(items.slice(start, start + PIECE));
        this.deliver();
      }
    }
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
