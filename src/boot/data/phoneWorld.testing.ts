import { vi } from 'vitest';
import { StandardContext } from '~/data/core/StandardContext';
import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import { Entity } from '~/data/core/entity/Entity';
import { entityClass } from '~/data/core/entity/entityClass';
import { type Fields, list, text, time } from '~/data/core/entity/fields';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import { DatabaseMarksClass } from '~/data/local-db/DatabaseMarks';
import { DatabaseReadStrategy } from '~/data/local-db/DatabaseReadStrategy';
import { EntityTableDefinition } from '~/data/local-db/EntityTableDefinition';
import { applyPatch } from '~/data/queue/applyPatch';
import { CommandQueue } from '~/data/queue/CommandQueue';
import { DatabaseCommandQueueWriteStrategy } from '~/data/queue/DatabaseCommandQueueWriteStrategy';
import { FileQueueRepository } from '~/data/queue/FileQueueRepository';
import { DatabaseCopy } from '~/data/sync/DatabaseCopy';
import { DatabaseService } from '~/data/sync/DatabaseService';
import { DownloadProgress } from '~/data/sync/DownloadProgress';
import { LsStoredCollection } from '~/data/sync/LsStoredCollection';
import { SyncProgressChecker } from '~/data/sync/SyncProgressChecker';
import { SyncService } from '~/data/sync/SyncService';
import { EventBus } from '~/kernel/base/EventBus';
import { onReadyToSend } from '~/kernel/ports/onReadyToSend';
import { type BrowserStorage, createBrowserStorage } from '~/kernel/storage/createBrowserStorage';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { PhoneList } from '~/kernel/storage/PhoneList';
import type { PatchOperation } from '~/server/rest/createPatch';
import { HttpRequest } from '~/server/rest/HttpRequest';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { busEvent } from '~/vocabulary/eventTable';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { IdMap } from '~/vocabulary/payloads';
import { Faults, type Operation } from '../../../local/phone/Faults';
import { LocalDatabase } from '../../../local/phone/LocalDatabase';
import { LocalFiles } from '../../../local/phone/LocalFiles';
import { StorageHistory } from '../../../local/phone/StorageHistory';
import { openDatabase } from './openDatabase';

export const SOCKET = 'ws://world';

const updated = busEvent<[changes: { id: string; type: 'task' }]>('world-updated');
const deleted = busEvent<[ids: IdMap]>('world-deleted');

export class Finding extends entityClass(ObjectType.TASK, Entity, {
  title: text,
  dueDate: time,
  categoryIds: list(),
  note: text,
}) {}

class Remark extends entityClass(ObjectType.COMMENT, Entity, { text }) {}

const description = describeContext({
  name: ObjectType.TASK,
  entity: Finding,
  events: usualEvents(updated, deleted),
  localEvents: usualEvents(updated, deleted),
  writes: 'queue',
  cache: true,
});

const LOST = { code: 1000, message: 'Network Error' };
const FORBIDDEN = { status: 403, message: 'No' };
const UNKNOWN = { status: 404, message: 'Not found' };
const REFUSED = { status: 409, message: 'Not now' };
const BROKEN = { status: 500, message: 'Sorry' };

type Trouble = 'lost' | 'lost answer' | 'broken' | undefined;

interface WorldEvent {
  id: string;
  eventType: string;
  objectType: string;
  objectId: string;
  createDate: number;
  initiator: string;
  ancestry: string;
  changes: { field: string; value: string }[];
}

/** The server, as far as one type needs it. It recognises a repeated creation by its id. */
export class WorldServer {
  readonly tasks = new Map<string, PlainItem>();
  /** What each accepted write did, in order. */
  readonly log: string[] = [];
  readonly events: WorldEvent[] = [];
  readonly forbidden = new Set<string>();
  /** Whether to refuse a patch that comes for the first time. */
  isLocked = () => false;
  private readonly refused = new Set<string>();
  private announced = 0;
  listener: ((events: readonly WorldEvent[]) => void) | undefined;

  create(item: PlainItem): PlainItem {
    if (this.forbidden.has(item.id)) throw FORBIDDEN;
    const known = this.tasks.get(item.id);
    if (known) return known;
    const created = { ...item, type: 'task', ancestry: '/p:PROJECT' };
    this.tasks.set(item.id, created);
    this.log.push(`+${item.id}`);
    this.announce('CREATE', created, created);
    return created;
  }

  patch(ids: readonly string[], patch: readonly PatchOperation[]): PlainItem[] {
    const key = JSON.stringify([ids, patch]);
    if (!this.refused.has(key) && this.isLocked()) {
      this.refused.add(key);
      throw REFUSED;
    }
    return ids.flatMap((id) => {
      const task = this.tasks.get(id);
      if (!task) return [];
      const changed = applyPatch(task, patch);
      this.tasks.set(id, changed);
      if (changed.title !== task.title) this.log.push(`${id}=${changed.title as string}`);
      const names = patch.map(({ path }) => path.split('/')[1]!);
      this.announce('UPDATE', changed, Object.fromEntries(names.map((name) => [name, changed[name] ?? null])));
      return [changed];
    });
  }

  remove(ids: readonly string[]): boolean {
    for (const id of ids) {
      const task = this.tasks.get(id);
      if (this.tasks.delete(id)) this.announce('ARCHIVE', task!, {});
    }
    return true;
  }

  restore(task: PlainItem): void {
    this.tasks.set(task.id, task);
    this.announce('RESTORE', task, {});
  }

  replay(lastId: string): void {
    const last = this.events.findIndex(({ id }) => id === lastId);
    if (last < 0) throw UNKNOWN;
    const missed = this.events.slice(last + 1);
    if (missed.length) this.listener?.(missed);
  }

  private announce(eventType: string, { id }: PlainItem, changes: object): void {
    const event = {
      id: `e${this.announced++}`,
      eventType,
      objectType: 'task',
      objectId: id,
      createDate: this.events.length,
      initiator: 'me',
      ancestry: '/p:PROJECT',
      changes: Object.entries(changes).map(([field, value]) => ({
        field,
        value: typeof value === 'string' ? value : JSON.stringify(value),
      })),
    };
    this.events.push(event);
    this.listener?.([event]);
  }
}

/**
 * Local storage that outlives the runs of the app, that faults reach, and that a start may find as it was some writes
 * ago.
 */
class WorldStorage {
  private readonly items = new Map<string, string>();
  private writes = 0;
  private readonly area = {
    getItem: (key: string) => this.items.get(key) ?? null,
    setItem: (key: string, value: string) => void this.items.set(key, value),
    removeItem: (key: string) => void this.items.delete(key),
  };
  private readonly history = new StorageHistory(this.area, () => this.writes);

  open(faults: Faults, lostWrites: number): BrowserStorage {
    this.history.goBack(lostWrites);
    const change = (name: 'setItem' | 'removeItem', key: string, value: string) =>
      faults.runNow(name, key, () => {
        this.writes++;
        this.history.note(key);
        this.area[name](key, value);
      });
    const watched = {
      getItem: this.area.getItem,
      setItem: (key: string, value: string) => change('setItem', key, value),
      removeItem: (key: string) => change('removeItem', key, ''),
    };
    return createBrowserStorage('world', watched as unknown as Storage);
  }
}

export interface RunOptions {
  /** What befalls the next request. */
  trouble?: () => Trouble;
  isOnline?: () => boolean;
  /** A later version of the app, whose table has one more column. */
  isUpdated?: boolean;
}

/** A phone with its storage. Each `start` is one run of the app, on the real classes. */
export class WorldPhone {
  private readonly storage = new WorldStorage();
  private readonly name = crypto.randomUUID();

  /** `countLost` returns how many writes of local storage a kill has taken back. */
  constructor(
    private readonly server: WorldServer,
    private readonly countLost = () => 0,
  ) {}

  async start(
    { trouble = () => undefined, isOnline = () => true, isUpdated }: RunOptions = {},
    prepare?: (faults: Faults) => void,
  ) {
    const faults = new ObservedFaults();
    prepare?.(faults);
    const bus = new EventBus('world');
    const storage = this.storage.open(faults, this.countLost());
    const fields: Fields = isUpdated ? { ...Finding.fields, added: text } : Finding.fields;
    const files = new LocalFiles(`${this.name}-files`, faults);
    await files.opened;
    const refuge = new FileQueueRepository(new PhoneList('commands', undefined, () => Promise.resolve(files)));
    const plugin = new LocalDatabase(this.name, faults);
    const tables = [new EntityTableDefinition('task', fields), new EntityTableDefinition('comment', Remark.fields)];
    const opened = await openDatabase(tables, refuge, {
      plugin,
      bus,
      marks: new DatabaseMarksClass(() => plugin),
    });
    if (!opened) throw new Error('the database did not open');
    const { database, commands, unsent, dropped } = opened;

    /** A killed app gets no answers, and nothing that it sends arrives. */
    const ask = <Answer>(work: () => Answer): HttpRequest<Answer> => {
      let cancel = () => {};
      const promise = new Promise<Answer>((resolve, reject) => {
        cancel = () => reject(undefined);
        setTimeout(() => {
          if (faults.isStopped) return;
          const fault = isOnline() ? trouble() : 'lost';
          if (fault === 'lost') return reject(LOST);
          if (fault === 'broken') return reject(BROKEN);
          try {
            const answer = structuredClone(work());
            setTimeout(() => (fault ? reject(LOST) : resolve(answer)), 5);
          } catch (failure) {
            reject(failure);
          }
        }, 5);
      });
      return new HttpRequest(promise, () => cancel());
    };
    const { server } = this;
    const restService = {
      get: (path: string, { queryParams = {} }: { queryParams?: Record<string, unknown> }) =>
        ask((): unknown => {
          if (path === '/event') return server.events.slice(-1);
          if (path === '/event/synchronization') return server.replay(queryParams.lastId as string);
          const { ids, limit, offset = 0 } = queryParams as { ids?: string[]; limit?: number; offset?: number };
          const all = [...server.tasks.values()].filter(({ id }) => !ids || ids.includes(id));
          return all.slice(offset, limit && offset + limit);
        }),
      post: (_path: string, { data }: { data: PlainItem }) => ask(() => server.create(data)),
      patch: (_path: string, { data }: { data: { ids: string[]; patch: PatchOperation[] } }) =>
        ask(() => server.patch(data.ids, data.patch)),
      delete: (_path: string, { data }: { data: string[] }) => ask(() => server.remove(data)),
    };

    let announceReady = () => {};
    const restore = onReadyToSend.fill((callback) => (announceReady = callback));
    const isOpen = () => !faults.isStopped;
    const queue = new CommandQueue(commands, bus, isOnline, isOpen);
    const log = { log() {}, error() {} };
    const context = new StandardContext(description, {
      restService: restService as never,
      archive: undefined as never,
      bus,
      makeWriter: ({ name }, api) => new DatabaseCommandQueueWriteStrategy(api, name, queue, database, log, bus),
      makeOfflineReader: (each, online) => new DatabaseReadStrategy(each, online, database, unsent),
    });
    queue.install();
    restore();

    const copy = new DatabaseCopy([context], restService as never, {
      service: new DatabaseService(database, commands),
      unsent,
      commandQueue: queue,
      checker: new SyncProgressChecker(bus),
      mayRead: () => true,
      progress: new DownloadProgress(database.marks.mark('syncService')),
      queue: new LsStoredCollection(database.marks.mark('loaderQueue')),
      isReady: () => isOpen() && isOnline(),
      bus,
    });
    copy.reloadContexts(dropped);
    await database.keepScheme();
    const lastEvent = new LsStorage<{ id: string; timestamp: number }>('last-event', storage);
    const sync = new SyncService([context], restService as never, { bus, localCopy: copy, lastEvent });
    sync.start();

    const connect = () => {
      server.listener = (events) => {
        if (!isOpen() || !isOnline()) return;
        const target = { url: SOCKET };
        bus.trig(WebsocketEvents.onMessage, { data: JSON.stringify(events), target }, { id: 'me', type: 'user' });
      };
      bus.trig(CalverinEvents.onLogin, {});
      bus.trig(OnlineCheckEvents.online);
      bus.trig(WebsocketEvents.onSocketOpen, { target: { url: SOCKET } }, { id: 'me', type: 'user' });
      announceReady();
    };
    if (isOnline()) connect();

    return {
      faults,
      queue,
      copy,
      connect,
      tasks: context.controller(),
      query: context.query(),
      layCommandsOver: (rows: readonly PlainItem[]) => unsent.layOver('task', rows),
      database,
      readRows: async () => {
        const rows = (await database.read('task', SpecificationUtils.findAll())) as PlainItem[];
        return new Map(rows.map((row) => [row.id, row]));
      },
      /** Ends the app, whatever it was doing. */
      kill() {
        faults.isStopped = true;
        bus.clean();
      },
    };
  }
}

/** What the phone's database is working at, also for an app that is gone. */
const work = new Set<Promise<unknown>>();

class ObservedFaults extends Faults {
  override run<Result>(operation: Operation<Result>): Promise<Result> {
    const run = () => {
      const result = operation.run();
      const end: Promise<unknown> = result.catch(() => {}).finally(() => work.delete(end));
      work.add(end);
      return result;
    };
    return super.run({ ...operation, run });
  }
}

const { port1, port2 } = new MessageChannel();

/** Lets all promises go on that wait for nothing else. */
const nextTask = () =>
  new Promise((resolve) => {
    port1.onmessage = resolve;
    port2.postMessage(null);
  });

/** Resolves when the app waits only for its timers, however slow the machine is. */
export async function settle(): Promise<void> {
  for (await nextTask(); work.size; await nextTask()) await Promise.all(work);
}

/** Lets time pass for the timers. The phone's storage takes none of it. */
export async function pass(ms: number, step = 1000): Promise<void> {
  for (let passed = 0; passed < ms; passed += step) {
    vi.advanceTimersByTime(step);
    await settle();
  }
}

/** A repeatable source of chance. */
export function makeRandom(seed: number): (below: number) => number {
  let state = seed * 7919 + 1;
  return (below) => {
    state = (state * 48271) % 0x7fffffff;
    return state % below;
  };
}
