import { expect, onTestFinished, test } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { AppConfig } from '~/kernel/config/AppConfig';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { BackgroundDownloaderEvents } from '~/vocabulary/events/BackgroundDownloaderEvents';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { DatabaseEvents } from '~/vocabulary/events/DatabaseEvents';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { SyncServiceEvents } from '~/vocabulary/events/SyncServiceEvents';
import { EventType } from '~/vocabulary/EventType';
import { Faults } from '../../../local/phone/Faults';
import { LocalDatabase } from '../../../local/phone/LocalDatabase';
import type { AbstractContext } from '../core/AbstractContext';
import { key, text } from '../core/entity/fields';
import type { PlainItem } from '../core/entity/PlainItem';
import { RepositoryCache } from '../core/RepositoryCache';
import { DatabaseBuilder } from '../local-db/DatabaseBuilder';
import { DatabaseMarksClass } from '../local-db/DatabaseMarks';
import { EntityTableDefinition } from '../local-db/EntityTableDefinition';
import { LsStoredCollection } from './LsStoredCollection';
import { DatabaseCopy, type CopyParts } from './DatabaseCopy';
import { DatabaseService } from './DatabaseService';
import { DownloadProgress } from './DownloadProgress';
import type { ParsedEvent } from './ParsedEvent';
import type { BranchMove } from './planEventWrites';

test.each<[string, Omit<ParsedEvent, 'id'>, left: string[]]>([
  [
    'what lies in a folder that was moved out of the reach of the user leaves the phone with it',
    {
      eventType: EventType.MOVE,
      context: 'folder',
      data: { id: 'f', type: 'folder', ancestry: '/b:PROJECT', from: '/a:PROJECT' },
    },
    ['right', 'other', 'mark'],
  ],
  [
    'with the right to read plans, their parts leave the phone',
    { eventType: EventType.DELETE, context: 'permission', data: { id: 'right', type: 'permission' } },
    ['f'],
  ],
])('%s', async (_, event, left) => {
  const rows: Record<string, PlainItem[]> = {
    permission: [{ id: 'right', type: 'permission', path: '/', policy: ['plan:read'] }],
    folder: [{ id: 'f', type: 'folder', ancestry: '/a:PROJECT' }],
    plan: [
      { id: 'moved', type: 'plan', ancestry: '/a:PROJECT/f:FOLDER' },
      { id: 'other', type: 'plan', ancestry: '/a:PROJECT' },
    ],
    annotation: [{ id: 'mark', type: 'annotation', ancestry: '/a:PROJECT/other:PLAN/s:SHEET' }],
  };
  const { copy } = makeCopy(rows);
  await copy.write([{ id: 'e', ...event }], false);
  await expect.poll(() => Object.values(rows).flatMap((those) => those.map(({ id }) => id))).toEqual(left);
});

test('what lies in a moved work goes with it at once, and stays if the user may read it there', async () => {
  const tables = new DatabaseBuilder();
  const types = ['project', 'task', 'comment'];
  for (const type of [...types, 'permission']) {
    tables.addTable(new EntityTableDefinition(type, { id: key, ancestry: text, path: text }));
  }
  const plugin = new LocalDatabase(crypto.randomUUID(), new Faults());
  const database = tables.build({ plugin, bus: new EventBus('moves'), marks: new DatabaseMarksClass(() => plugin) });
  await database.init();
  const service = new DatabaseService(database, { getAll: async () => [] });
  await database.create('project', [
    { id: 'house', ancestry: '/' },
    { id: 'work', ancestry: '/a:PROJECT' },
  ]);
  await database.create('task', [
    { id: 'crack', ancestry: '/a:PROJECT/work:PROJECT' },
    { id: 'secret', ancestry: '/a:PROJECT/work:PROJECT' },
  ]);
  await database.create('comment', [{ id: 'seen', ancestry: '/a:PROJECT/work:PROJECT/crack:TASK' }]);
  const readPlaces = async () => {
    const rows = await Promise.all(types.map((type) => database.readByQuery(type, { type, query: [] })));
    return Object.fromEntries(rows.flat().map(({ id, ancestry }) => [id, ancestry]));
  };

  let isOnline = false;
  const asked: unknown[] = [];
  const heard: unknown[] = [];
  const placesThen: unknown[] = [];
  const server: Record<string, PlainItem[]> = {};
  type Params = { ids?: string[]; ancestry?: string[] };
  const ask = async (address: string, { queryParams: { ids, ancestry } }: { queryParams: Params }) => {
    if (ids) asked.push(...ids);
    placesThen.push([...heard, (await readPlaces()).crack]);
    return server[address]!.filter(
      (item) => ids?.includes(item.id) ?? ancestry?.includes(String(item.ancestry)) ?? true,
    );
  };
  const { copy, bus } = makeCopy(
    { project: [], task: [], comment: [], permission: [] },
    ask,
    () => isOnline,
    true,
    service,
  );
  bus.on(PermissionEvents.onUpdated, (changes) => heard.push(changes?.path));
  bus.on(ProjectEntriesEvents.onProjectUpdated, (changes) => heard.push(changes?.ancestry));
  const move = (id: string, from: string, ancestry: string) => ({
    id: `${id} ${ancestry}`,
    eventType: EventType.MOVE,
    context: 'project',
    data: { id, type: 'project', from, ancestry },
  });
  await copy.write([move('work', '/a:PROJECT', '/house:PROJECT'), move('house', '/', '/b:PROJECT')], true);
  const work = '/b:PROJECT/house:PROJECT/work:PROJECT';
  const places = { house: '/b:PROJECT', work: '/b:PROJECT/house:PROJECT', crack: work, seen: `${work}/crack:TASK` };
  expect(await readPlaces()).toEqual({ ...places, secret: work });

  const give = (type: string, ...ids: (keyof typeof places)[]) =>
    (server[`/${type}`] = ids.map((id) => ({ id, type, ancestry: places[id] })));
  const giveAll = () => {
    give('project', 'house', 'work');
    give('task', 'crack');
    give('comment', 'seen');
  };
  giveAll();
  isOnline = true;
  copy.start(async () => {});
  await expect.poll(readPlaces).toEqual(places);

  // The server gives what lies there only once. Before, the screens already find it, and know the user's rights there.
  await expect.poll(() => copy.isCurrent()).toBe(true);
  const next = '/c:PROJECT/work:PROJECT';
  Object.assign(places, { work: '/c:PROJECT', crack: next, seen: `${next}/crack:TASK` });
  giveAll();
  asked.length = 0;
  heard.length = placesThen.length = 0;
  const right = { id: 'right', eventType: EventType.UPDATE, context: 'permission', data: { id: 'right', path: next } };
  await copy.write([right, move('work', '/b:PROJECT/house:PROJECT', '/c:PROJECT')], false);
  expect(asked).toEqual(['work']);
  expect(placesThen[0]).toEqual([next, '/c:PROJECT', next]);
  expect(await readPlaces()).toEqual(places);
});

test('what lay in a moved project is read again once the phone has it, also if the connection was lost meanwhile', async () => {
  const place = { id: 'p', type: 'plan', ancestry: '/b:PROJECT/a:PROJECT' };
  const moved = { id: 'a', type: 'project', ancestry: '/b:PROJECT', from: '/' };
  let isOnline = false;
  const { copy, bus } = makeCopy(
    { project: [], plan: [] },
    async () => [place],
    () => isOnline,
  );
  await copy.write([{ id: 'e', eventType: EventType.MOVE, context: 'project', data: moved }], false);
  const cache = new RepositoryCache({ update: [], remove: [] }, 'plan', bus);
  cache.add({ ...place, ancestry: '/a:PROJECT' });
  isOnline = true;
  copy.start(async () => {});
  await expect.poll(() => cache.getById('p')).toBe(undefined);
});

test('what a new role opens also comes if the app is ended while it is being read, with what had left the phone with it', async () => {
  const rows: Record<string, PlainItem[]> = { project: [], task: [], comment: [], normative: [], normative_group: [] };
  const { bus } = makeCopy(rows, () => new Promise(() => {}));
  bus.trig(PermissionEvents.onAccessGrantedToContexts, ['task', 'normative'], '/a:PROJECT');
  const { copy } = makeCopy(rows, async (address) => [{ id: address, type: address.slice(1), ancestry: '/a:PROJECT' }]);
  copy.start(async () => {});
  await expect.poll(() => Object.values(rows).map(({ length }) => length)).toEqual([1, 1, 1, 1, 1]);
});

test.each([
  ['in a project', '/a:PROJECT'],
  ['everywhere', '/'],
])('what may be read %s since the phone was off is loaded, and what it has stays in use', async (_, path) => {
  const right = { id: 'right', type: 'permission', path };
  const rows: Record<string, PlainItem[]> = { permission: [{ ...right, policy: ['plan:read'] }], plan: [], task: [] };
  const { copy, bus } = makeCopy(rows, async () => [{ id: 'new', type: 'task', ancestry: '/a:PROJECT' }]);
  const opened: unknown[] = [];
  const { onAccessGrantedToContexts, onPersonalAccessGrantedToContexts } = PermissionEvents;
  bus.on([onAccessGrantedToContexts, onPersonalAccessGrantedToContexts], (types) => void opened.push(types));
  const data = { ...right, policy: ['plan:read', 'task:read'] };
  await copy.write([{ id: 'e', eventType: EventType.UPDATE, context: 'permission', data }], true);
  expect([opened, copy.getMissingTypes()]).toEqual([[['task']], []]);
  await expect.poll(() => rows.task!.length).toBe(1);
  expect(rows.plan).toEqual([]);
});

test.each<[string, { tasks: number; most: number; hasSchedules?: true; isHidden?: true }]>([
  ['is read level by level', { tasks: 2, most: 9 }],
  ['is read work by work where there are very many tasks', { tasks: 300, most: 16 }],
  ['includes the tasks in schedules', { tasks: 2, hasSchedules: true, most: 23 }],
  ['includes the tasks on plans that the user may not read', { tasks: 2, isHidden: true, most: 49 }],
])('what lies in restored works %s', async (_, { tasks, most, hasSchedules = false, isHidden = false }) => {
  const { msproject } = AppConfig.features;
  AppConfig.features.msproject = hasSchedules;
  onTestFinished(() => void (AppConfig.features.msproject = msproject));
  const server: Record<string, PlainItem[]> = { project: [], folder: [], plan: [], sheet: [], task: [], comment: [] };
  const add = (type: string, id: string, ancestry: string) => {
    if (!isHidden || !['folder', 'plan', 'sheet'].includes(type)) server[type]!.push({ id, type, ancestry });
    return PathUtils.getEntityPath({ id, type, ancestry });
  };
  for (const id of 'abcdefgh') {
    const work = add('project', id, '/top:PROJECT');
    const plan = add('plan', `${id}-p`, add('folder', `${id}-f`, add('project', `${id}-w`, work)));
    const sheet = add('sheet', `${id}-s`, plan);
    if (hasSchedules) add('comment', `${id}-m`, add('task', `${id}-i`, `${work}/${id}-m:MSPTASK`));
    for (let nth = 0; nth < tasks; nth++) add('comment', `${id}-c${nth}`, add('task', `${id}-t${nth}`, sheet));
  }
  const events = server.project!.flatMap((data) =>
    data.ancestry === '/top:PROJECT'
      ? { id: data.id, eventType: EventType.RESTORE, context: 'project', data: { ...data } }
      : [],
  );
  const requests: string[] = [];
  const rows = Object.fromEntries(Object.keys(server).map((type): [string, PlainItem[]] => [type, []]));
  type Params = { ids?: string[]; ancestry?: string[]; parentPath?: string };
  const ask = async (address: string, { queryParams }: { queryParams: Params }) => {
    const { ids, ancestry, parentPath } = queryParams;
    requests.push(String(ids ?? ancestry ?? parentPath));
    return server[address.slice(1)]!.filter((item) => {
      const place = String(item.ancestry);
      return ids?.includes(item.id) ?? ancestry?.includes(place) ?? place.startsWith(parentPath!);
    });
  };
  const { copy } = makeCopy(rows, ask, () => true, !isHidden);
  await copy.write(events, true);
  const idsOf = (some: typeof rows) => Object.values(some).flatMap((items) => items.map(({ id }) => id).toSorted());
  expect(idsOf(rows)).toEqual(idsOf(server));
  expect(requests.length).toBeLessThanOrEqual(most);
});

test('the comments of a restored task come also if it has been moved on since', async () => {
  const task = { id: 't', type: 'task', ancestry: '/b:PROJECT' };
  const asked: unknown[] = [];
  const ask = async (path: string, { queryParams }: { queryParams: Record<string, unknown> }) => {
    if (path === '/task') return [task];
    asked.push(queryParams.ancestry);
    return [];
  };
  const rows: Record<string, PlainItem[]> = { task: [], comment: [] };
  const { copy } = makeCopy(rows, ask as never);
  const event = { id: 'e', eventType: EventType.RESTORE, context: 'task', data: { ...task, ancestry: '/a:PROJECT' } };
  await copy.write([event], false);
  expect(asked).toEqual([['/a:PROJECT/t:TASK', '/b:PROJECT/t:TASK']]);
});

test('the comments of a task are read again when its move to a plan is refused; they had gone with the plan', async () => {
  const server = {
    '/task': { id: 't', type: 'task', ancestry: '/a:PROJECT' },
    '/comment': { id: 'c', type: 'comment', ancestry: '/a:PROJECT/t:TASK' },
  };
  const rows: Record<string, PlainItem[]> = { task: [], comment: [] };
  const { bus } = makeCopy(rows, async (address) => [server[address as keyof typeof server]]);
  bus.trig(CommandQueueEvents.noAccess, 't', 'task');
  await expect.poll(() => rows).toEqual({ task: [server['/task']], comment: [server['/comment']] });
});

test('what the server refuses to remove returns to the lists', async () => {
  const rows: Record<string, PlainItem[]> = { task: [] };
  const { bus } = makeCopy(rows, async (address) => (address === '/task' ? [{ id: 't', type: 'task' }] : []));
  const shown: unknown[] = [];
  bus.on(DatabaseEvents.dbLocalCreated, ({ data }) => void shown.push(data.id));
  bus.trig(CommandQueueEvents.notRemoved, 't', 'task');
  bus.trig(CommandQueueEvents.noAccess, 't', 'task');
  await expect.poll(() => shown).toEqual(['t']);
});

test('what the copy of the other server has loaded is announced by that copy alone', () => {
  const { bus } = makeCopy({ task: [] });
  const heard: unknown[] = [];
  bus.on([SyncServiceEvents.parentWasMoved, DatabaseEvents.dbLocalDeleted], (what: unknown) => void heard.push(what));
  for (const type of ['task', 'form']) bus.trig(BackgroundDownloaderEvents.onLoadByIds, type, [], ['gone']);
  expect(heard).toEqual([['task'], { context: 'task', data: ['gone'] }]);
});

test('what a quick login has downloaded while the tables were still being emptied is downloaded again', async () => {
  const rows: Record<string, PlainItem[]> = { task: [] };
  const { copy, service } = makeCopy(rows, async () => [{ id: 'a', type: 'task', ancestry: '/' }]);
  service.cleanDatabase = async () => {
    await expect.poll(() => rows.task!.length).toBe(1);
    rows.task = [];
    return true;
  };
  const isEmpty = copy.reset();
  copy.start(async () => {});
  await isEmpty;
  await expect.poll(() => rows.task!.length).toBe(1);
});

function makeCopy(
  rows: Record<string, PlainItem[]>,
  ask: (address: string, options: never) => Promise<PlainItem[]> = async () => [],
  isReady = () => true,
  mayRead = true,
  database?: DatabaseService,
) {
  const bus = new EventBus('reach');
  const service = {
    cleanDatabase: async () => true,
    create: async () => 0,
    async replace(type: string, items: readonly PlainItem[]) {
      const ids = new Set(items.map(({ id }) => id));
      rows[type] = [...rows[type]!.filter(({ id }) => !ids.has(id)), ...items];
      return items.length;
    },
    moveBelow: async () => {},
    async moveBranches(moves: readonly BranchMove[]) {
      for (const { from, to } of moves)
        for (const item of Object.values(rows).flat()) item.ancestry = String(item.ancestry).replace(from, to);
    },
    findBelow: async (type: string, paths: readonly string[]) =>
      rows[type]!.filter(({ ancestry }) => paths.some((path) => String(ancestry).startsWith(path))),
    readByIds: async (type: string, ids: readonly string[]) => rows[type]!.filter(({ id }) => ids.includes(id)),
    getAllCommands: async () => [],
    findIdsByPath: async (type: string, path: string) =>
      rows[type]!.filter(({ ancestry }) => String(ancestry).startsWith(path)).map(({ id }) => id),
    async deleteItems(type: string, items: readonly PlainItem[]) {
      const ids = new Set(items.map(({ id }) => id));
      rows[type] = rows[type]!.filter(({ id }) => !ids.has(id));
    },
  };
  const contexts = Object.keys(rows).map((name) => ({
    name,
    apiEndpoint: `/${name}`,
    fields: { ancestry: {} },
    withOffline: () => true,
    hasPermission: () => true,
    isArchiveable: () => false,
    domainEventNames: () => ({ MOVE: ProjectEntriesEvents.onProjectUpdated }),
    toOfflineMode() {},
    toOnlineMode() {},
  }));
  const loaded = contexts.map(({ name }) => ({ type: name, offset: 0, isLoaded: true }));
  const copy = new DatabaseCopy(contexts as unknown as AbstractContext[], { get: ask } as never, {
    service: database ?? (service as unknown as CopyParts['service']),
    unsent: { writeRows: async () => {} },
    commandQueue: { confirm() {}, getUnsentUpdates: async () => new Map() },
    mayRead: () => mayRead,
    checker: { onSyncStart() {}, onSyncDone() {}, settle() {}, reset() {} } as unknown as CopyParts['checker'],
    progress: new DownloadProgress({ read: () => loaded, save() {} }),
    queue: new LsStoredCollection(new LsStorage('moved-loads')),
    isReady,
    bus,
  });
  return { copy, bus, service };
}
