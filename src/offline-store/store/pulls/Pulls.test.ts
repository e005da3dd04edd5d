import { beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { onEvents } from '~/kernel/base/onEvents';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import type { EventType } from '~/vocabulary/EventType';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { MspTasksEvents } from '~/vocabulary/events/entities/MspTasksEvents';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { StoreMode } from '~/vocabulary/StoreMode';
import { Archive } from '../../archive/Archive';
import { CategoryCollection } from '../../collections/CategoryCollection';
import { FavoriteCollection } from '../../collections/FavoriteCollection';
import { OfflineUserCollection } from '../../collections/OfflineUserCollection';
import { OrgCollection } from '../../collections/OrgCollection';
import { ProjectsCount } from '../../collections/ProjectsCount';
import { SheetCollection } from '../../collections/SheetCollection';
import { SheetRelationsCollection } from '../../collections/SheetRelationsCollection';
import { fakeSite } from '../../fakeSite.testing';
import type { StoreItem } from '../../storage/StoreItem';
import { AppStore } from '../AppStore';
import { MainCollections } from '../MainCollections';
import type { PullData } from './PullData';
import { Pulls, PullsClass } from './Pulls';
import { StoreModelController } from '../modes/StoreModelController';

const { item } = fakeSite;

const SITE = [
  'p:project',
  'q:project',
  'p:project/a:folder',
  'p:project/b:folder',
  'p:project/a:folder/x:plan',
  'p:project/a:folder/x:plan/s:sheet',
  'p:project/a:folder/x:plan/s:sheet/t:task',
  'p:project/a:folder/x:plan/s:sheet/t:task/c:comment',
];
const KINDS = ['project', 'sheet', 'task', 'comment'];

/** The server's items, archived or not. Every change raises an event, as on the real server. */
const server = new Map<string, StoreItem>();
let untold: object[] = [];
/** Each callback delivers the answer to a pending read of a branch. */
let answers: (() => void)[] = [];
/** The ids of the branches that each read has asked for. */
let reads: string[][] = [];
/** Lets the time of the current read run out. */
let endTurn = () => {};
let endPause = () => {};
let granted: Readonly<Record<string, readonly string[]>> | null = null;

const pathOf = (id: string) => PathUtils.getEntityPath(server.get(id));
const isWithin = (each: StoreItem, path: string) => `${PathUtils.getEntityPath(each)}/`.startsWith(`${path}/`);
const isLive = (each: StoreItem) =>
  !PathUtils.parsePath(PathUtils.getEntityPath(each)).some(([id]) => server.get(id!)?.archivedDate);

function note(eventType: EventType, { id, type, ancestry }: Partial<StoreItem>, fields: object = {}): void {
  const changes = Object.entries(fields).map(([field, value]) => ({ field, value: JSON.stringify(value) }));
  untold.push({ id: `e${Math.random()}`, eventType, objectType: type, objectId: id, ancestry, changes });
}

const COMMANDS: Record<string, (id: string, argument: string, type: string) => void> = {
  create(id, parentId, type) {
    server.set(id, { id, type, name: id, ancestry: pathOf(parentId) });
    note('CREATE', server.get(id)!, { name: id });
  },
  /** One event, for the top item only. */
  copy(id, parentId, type) {
    server.set(id, { id, type, name: id, ancestry: pathOf(parentId) });
    const child = { id: `${id}-in`, type: type === 'plan' ? 'sheet' : 'plan', ancestry: pathOf(id) };
    if (type !== 'task') server.set(child.id, child);
    note('COPY', server.get(id)!);
  },
  convert(id) {
    server.set(`${id}-in`, { id: `${id}-in`, type: 'sheet', ancestry: pathOf(id) });
    note('CONVERSION_FINISH', server.get(id)!);
  },
  rename: (id, name) => note('UPDATE', Object.assign(server.get(id)!, { name }), { name }),
  archive: (id) => note('ARCHIVE', Object.assign(server.get(id)!, { archivedDate: 1 })),
  restore: (id) => note('RESTORE', Object.assign(server.get(id)!, { archivedDate: null })),
  erase(id) {
    const path = pathOf(id);
    note('DELETE', server.get(id)!);
    for (const each of server.values()) if (isWithin(each, path)) server.delete(each.id);
  },
  move(id, parentId) {
    const from = pathOf(id);
    const below = [...server.values()].filter((each) => each.id !== id && isWithin(each, from));
    server.get(id)!.ancestry = pathOf(parentId);
    for (const each of below) each.ancestry = pathOf(id) + each.ancestry!.slice(from.length);
    note('MOVE', server.get(id)!);
  },
};

function tell(): void {
  Broadcast.trig(
    WebsocketEvents.onMessage,
    { data: JSON.stringify(untold), target: { url: '' } },
    { id: 'me', type: 'user' },
  );
  untold = [];
}

/** "," joins commands to one message; ";" ends it. */
function play(script: string): void {
  for (const message of script.split('; ')) {
    for (const [name, id, argument, type] of message.split(', ').map((command) => command.split(' '))) {
      COMMANDS[name!]!(id!, argument!, type!);
    }
    tell();
  }
}

async function letAnswersArrive(): Promise<void> {
  do {
    for (const answer of answers.splice(0)) answer();
    await new Promise((resolve) => setTimeout(resolve));
    // An answer is stored in batches, and the next queued read begins after it.
  } while (Pulls['isReading'] || Pulls['eventsDuringReads'].size);
}

const line = (each: StoreItem) =>
  [
    ...PathUtils.parsePath(each.ancestry)
      .slice(1)
      .map(([id]) => id),
    (each.name as string | undefined) ?? each.id,
  ].join('/');

function held(): string[] {
  const items: StoreItem[] = [];
  for (const kind of KINDS) MainCollections.walkInEntities(kind, (each) => items.push(each));
  // What the index says must be what the paths say.
  for (const each of items) expect(MainCollections.getChildren(each.parentId!, each.type!)).toContain(each);
  return items.map(line).sort();
}

beforeAll(() => {
  fakeSite.install();
  Object.assign(Pulls['parts'], {
    readBranches(paths: string[]) {
      const ids = paths.map((path) => PathUtils.getLastPathChunk(path).id!);
      const isWanted = (each: StoreItem) => isLive(each) && ids.some((id) => isWithin(each, pathOf(id)));
      const read = () =>
        structuredClone([...server.values()].filter(isWanted)).sort((a, b) => a.ancestry!.length - b.ancestry!.length);
      // The server may answer before or after the changes that are announced while the read is pending.
      const early = reads.push(ids) % 3 ? read() : undefined;
      return new Promise((resolve) => answers.push(() => resolve({ items: early ?? read(), unreadTypes: [] })));
    },
    awaitEndOfTurn: () => new Promise<void>((resolve) => (endTurn = resolve)),
    awaitEndOfPause: () => new Promise<void>((resolve) => (endPause = resolve)),
    granted: { read: () => granted, save: async (next: typeof granted) => ((granted = next), true) },
    loadAgain: vi.fn(),
  });
});

async function begin(more: StoreItem[] = [], others: object = {}): Promise<void> {
  server.clear();
  for (const each of SITE.map((path) => item(path))) server.set(each.id, each);
  answers = [];
  reads = [];
  fakeSite.serve([...server.values(), ...more], others);
  AppStore.setMode(StoreMode.MAIN);
  await fakeSite.logInAgain();
}

beforeEach(() => begin());

const summary = ({ update, move, remove, restore, erase }: PullData) =>
  Object.entries({ '': update, '>': move, '-': remove, '+': restore, '!': erase })
    .flatMap(([mark, ids]) => Object.keys(ids).map((id) => mark + id))
    .join(' ');

const X_IN = (folder: string) => `${folder}/x ${folder}/x/s ${folder}/x/s/t ${folder}/x/s/t/c`;

test.each([
  ['create n a plan, rename n N', 'plan n', `p p/a p/a/N ${X_IN('p/a')} p/b q`],
  ['create n a plan, create m p folder', 'folder m | plan n', `p p/a p/a/n ${X_IN('p/a')} p/b p/m q`],
  ['archive a', 'folder -a', 'p p/b q'],
  ['erase a', 'folder -a !a', 'p p/b q'],
  ['rename x X, create n s task, archive a', 'folder -a', 'p p/b q'],
  ['archive x, rename x X', 'plan -x', 'p p/a p/b q'],
  ['move x b; archive a', 'plan x >x | folder -a', `p p/b ${X_IN('p/b')} q`],
  ['move x b, archive a', 'plan x >x | folder -a', `p p/b ${X_IN('p/b')} q`],
  ['move x b, archive b', 'plan x >x | folder -b', 'p p/a q'],
  ['move a q, archive p', 'folder a >a | project -p', `q q/a ${X_IN('q/a')}`],
  ['move x b, move b q', 'plan x >x | folder b >b', `p p/a q q/b ${X_IN('q/b')}`],
  ['create n a plan, move a q', 'plan n | folder a >a', `p p/b q q/a q/a/n ${X_IN('q/a')}`],
  ['move t q, archive p', 'task t >t | project -p', 'q q/t q/t/c'],
  ['archive a, move x b', 'folder -a | plan x | sheet s | task t | comment c', `p p/b ${X_IN('p/b')} q`],
  ['archive x, restore x', 'plan +x | plan x | sheet s | task t | comment c', `p p/a ${X_IN('p/a')} p/b q`],
  ['archive x; archive a; restore a', 'plan -x | folder -a | folder +a | folder a', 'p p/a p/b q'],
  [
    'archive b; restore b; archive b',
    'folder -b | folder +b | folder -b | folder b | folder -b',
    `p p/a ${X_IN('p/a')} q`,
  ],
])('%s', async (script, records, tree) => {
  const seen: string[] = [];
  const execute = StoreModelController.execute.bind(StoreModelController);
  const spy = vi.spyOn(StoreModelController, 'execute').mockImplementation((method, args) => {
    const [kind, record] = args as unknown as [string, PullData];
    if (method === 'processPullData') seen.push(`${kind} ${summary(record)}`);
    return execute(method, args);
  });
  play(script);
  await letAnswersArrive();
  spy.mockRestore();
  expect(held().join(' ')).toBe(tree);
  expect(seen.join(' | ')).toBe(records);
});

test('whatever happens in whatever batches, and however late branches arrive, the store ends with what the server has', async () => {
  const PARENTS: Record<string, string[]> = {
    project: ['project'],
    folder: ['project', 'folder'],
    plan: ['project', 'folder'],
    task: ['project', 'sheet'],
  };
  const { branchesPerRead } = Pulls['parts'];
  onTestFinished(() => void (Pulls['parts'].branchesPerRead = branchesPerRead));
  // Every other round runs as on a slow phone, which pauses after each piece of a branch.
  let now = 0;
  let tick = 0;
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => (now += tick));
  onTestFinished(() => clock.mockRestore());
  for (let seed = 1; seed <= 100; seed++) {
    tick = seed % 2 ? 0 : 10;
    Pulls['parts'].branchesPerRead = (seed % 3) + 1;
    let state = seed * 7919;
    const below = (count: number) => (state = (state * 48271) % 0x7fffffff) % count;
    const pick = <T>(list: T[]): T | undefined => list[below(list.length || 1)];
    await begin();
    const log: string[] = [];
    for (let step = 0; step < 25; step++) {
      const name = pick(['create', 'copy', 'move', 'move', 'rename', 'archive', 'restore', 'restore'])!;
      const places = [...server.values()].filter(({ type }) => PARENTS[type!]);
      const isRestorable = (each: StoreItem) => each.archivedDate && isLive({ id: '', ancestry: each.ancestry });
      const subject = pick(places.filter(name === 'restore' ? isRestorable : isLive));
      const parents = [...server.values()].filter(
        (each) => isLive(each) && PARENTS[subject?.type ?? '']?.includes(each.type!),
      );
      const parent = pick(parents.filter((each) => !isWithin(each, pathOf(subject!.id))));
      const isNew = name === 'create' || name === 'copy';
      if (!subject || (!parent && (isNew || name === 'move'))) continue;
      const args = [
        isNew ? `n${step}` : subject.id,
        name === 'rename' ? `N${step}` : (parent?.id ?? ''),
        subject.type!,
      ] as const;
      COMMANDS[name]!(...args);
      log.push(`${name} ${args.join(' ')}`);
      if (below(3)) continue;
      tell();
      log.push('told');
      if (!below(3)) continue;
      const isLate = !below(2);
      if (isLate) endTurn();
      else answers.splice(below(answers.length || 1), 1)[0]?.();
      await new Promise((resolve) => setTimeout(resolve));
      log.push(isLate ? 'late' : 'answered');
    }
    tell();
    await letAnswersArrive();
    // The comments of an archived task stay.
    const isChecked = (text: string) => !text.endsWith('/c') || isLive(server.get('t')!);
    expect(held().filter(isChecked), log.join(', ')).toEqual([...server.values()].filter(isLive).map(line).sort());
  }
});

test.each([
  ['converted plans', (id: string) => `create ${id} a plan; convert ${id}`],
  ['copied folders', (id: string) => `copy ${id} b folder`],
  ['restored works', (id: string) => `create ${id} p project; archive ${id}; restore ${id}`],
  ['restored tasks', (id: string) => `create ${id} s task; archive ${id}; restore ${id}`],
])('a burst of %s reads each branch once, and together what has come meanwhile', async (_, script) => {
  for (let index = 0; index < 12; index++) {
    play(script(`n${index}`));
    if (index % 4 < 3) continue;
    answers.shift()!();
    await new Promise((resolve) => setTimeout(resolve));
  }
  await letAnswersArrive();
  expect(reads.map((ids) => ids.join(' '))).toEqual(['n0', 'n1 n2 n3', 'n4 n5 n6 n7', 'n8 n9 n10 n11']);
  expect(held()).toEqual([...server.values()].map(line).sort());
});

test('branches in which the user may not read all places are read one by one', async () => {
  onTestFinished(() => void vi.restoreAllMocks());
  vi.spyOn(fakeSite, 'mayRead').mockImplementation((path) => !path.endsWith('/m:FOLDER'));
  play('copy k a folder, copy l a folder, copy m a folder, copy n a folder');
  await letAnswersArrive();
  expect(reads).toEqual([['k', 'l', 'n'], ['m']]);
});

test('a read without an answer does not hold up the others, and its late answer undoes nothing', async () => {
  play('copy m a plan; create n a plan; convert n; rename m-in M');
  const [late] = answers.splice(0);
  endTurn();
  await vi.waitUntil(() => answers.length);
  answers.shift()!();
  await expect.poll(held).toContain('p/a/n/n-in');
  late!();
  await letAnswersArrive();
  expect([held(), reads.length]).toEqual([[...server.values()].map(line).sort(), 2]);
});

test('a newly readable project is read before the converted plans that wait', async () => {
  for (const id of ['k', 'l', 'm']) play(`create ${id} a plan; convert ${id}`);
  server.set('r', item('q:project/r:project'));
  Broadcast.trig(PermissionEvents.onAccessGrantedToContexts, ['project'], pathOf('r'));
  await letAnswersArrive();
  expect(reads).toEqual([['k'], ['r'], ['l', 'm']]);
});

test('what several rights open is read after a restart if the app was ended before all of it was stored', async () => {
  server.set('r', item('q:project/r:project'));
  const grant = (type: string) => Broadcast.trig(PermissionEvents.onAccessGrantedToContexts, [type], pathOf('r'));
  const restart = async () => {
    const readBranches = vi.fn(async () => ({ items: [], unreadTypes: [] }));
    await new PullsClass({ ...Pulls['parts'], readBranches }).startCommands([]);
    return readBranches.mock.calls;
  };
  const all = [[[pathOf('r')], ['project', 'task']]];
  grant('project');
  grant('task');
  expect(await restart()).toEqual(all);
  await letAnswersArrive();
  // The tree is stored a moment later, and a killed phone finds it as it was half a minute before.
  expect(await restart()).toEqual(all);
  endPause();
  await letAnswersArrive();
  expect(await restart()).toEqual([]);
});

test('with a newly readable project, the schedules are outdated, which another right may let the user read', async () => {
  const onOutdated = vi.fn();
  onTestFinished(onEvents(MspTasksEvents.onOutdated, onOutdated));
  Broadcast.trig(PermissionEvents.onAccessGrantedToContexts, ['task'], pathOf('q'));
  await letAnswersArrive();
  expect(onOutdated).not.toHaveBeenCalled();
  Broadcast.trig(PermissionEvents.onAccessGrantedToContexts, ['project', 'task'], pathOf('q'));
  await letAnswersArrive();
  expect(onOutdated).toHaveBeenCalledOnce();
});

test('a project that becomes readable while the log of the server is being read is read after that', async () => {
  Pulls.hold();
  server.set('r', item('q:project/r:project'));
  Broadcast.trig(PermissionEvents.onAccessGrantedToContexts, ['project'], pathOf('r'));
  await letAnswersArrive();
  expect(reads).toEqual([]);
  await Pulls.startCommands([]);
  await letAnswersArrive();
  expect(held()).toContain('q/r');
});

test('a branch that could not be read is read again after the next connection check', async () => {
  const read = vi.spyOn(Pulls['parts'], 'readBranches').mockResolvedValueOnce(undefined);
  onTestFinished(() => read.mockRestore());
  play('copy m a plan; copy n b plan');
  await letAnswersArrive();
  expect(held().join(' ')).toBe(`p p/a ${X_IN('p/a')} p/b p/b/n p/b/n/n-in q`);
  Broadcast.trig(OnlineCheckEvents.checked);
  await letAnswersArrive();
  expect(held()).toEqual([...server.values()].map(line).sort());
});

test('a type that the server does not answer for holds back no other, and is read again after ever longer pauses', async () => {
  const read = vi.spyOn(Pulls['parts'], 'readBranches').mockImplementation(async () => ({
    items: [structuredClone(server.get('m')!)],
    unreadTypes: [ObjectType.PLAN],
  }));
  const pause = vi.spyOn(Pulls['parts'], 'awaitEndOfPause');
  onTestFinished(() => [read, pause].forEach((spy) => spy.mockRestore()));
  play('copy m p folder');
  await expect.poll(held).toContain('p/m');
  endTurn();
  await letAnswersArrive();
  expect(read).toHaveBeenCalledOnce();
  endPause();
  await expect.poll(() => read).toHaveBeenLastCalledWith(['/m:FOLDER'], [ObjectType.PLAN]);
  await letAnswersArrive();
  await fakeSite.logInAgain();
  endPause();
  await letAnswersArrive();
  expect(read).toHaveBeenCalledTimes(2);
  expect(pause.mock.calls).toEqual([[10_000], [20_000]]);
});

test('a restored project gets its tasks and favourites back', async () => {
  await begin([], { favorites: { project: ['p', 'q'] } });
  server.set('mark', { id: 'mark', type: 'favorite', ancestry: pathOf('p') });
  const state = () => [ProjectsCount.getTotalCount('p'), FavoriteCollection.getFavorite().project];
  play('archive p');
  expect(state()).toEqual([0, ['q']]);
  play('restore p');
  await letAnswersArrive();
  expect(state()).toEqual([1, ['q', 'p']]);
});

test('a newly readable project whose ancestors are unknown starts a full load', async () => {
  const loadAgain = vi.mocked(Pulls['parts'].loadAgain).mockClear();
  for (const path of ['q:project/known:project', 'unknown:project/r:project']) {
    expect(loadAgain).not.toHaveBeenCalled();
    const project = item(path);
    server.set(project.id, project);
    Broadcast.trig(PermissionEvents.onAccessGrantedToContexts, ['project'], pathOf(project.id));
    await letAnswersArrive();
  }
  expect(loadAgain).toHaveBeenCalledOnce();
});

test('reads of a former session neither block the next one nor reach its store', async () => {
  play('copy old a folder; copy queued a folder');
  const [late] = answers.splice(0);
  await fakeSite.logInAgain();
  play('copy new b plan');
  await letAnswersArrive();
  late!();
  await letAnswersArrive();
  expect([held().join(' '), reads.length]).toEqual([`p p/a ${X_IN('p/a')} p/b p/b/new p/b/new/new-in q`, 2]);
});

test.each([
  ['move t q', 'p p/a p/a/x p/a/x/s p/b q q/r'],
  ['move x q', 'p p/a p/b q q/r'],
  ['move a q', 'p p/b q q/r'],
  ['move x q; move x r', `p p/a p/b q q/r ${X_IN('q/r')}`],
])('"q" is only the way to "r": what "%s" takes out of sight leaves', async (script, tree) => {
  server.set('r', item('q:project/r:project'));
  fakeSite.serve([...server.values()]);
  await fakeSite.logInAgain();
  vi.spyOn(fakeSite, 'mayRead').mockImplementation((path) => /\/[pr]:/.test(path));
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  play(script);
  await vi.runAllTimersAsync();
  vi.useRealTimers();
  vi.restoreAllMocks();
  expect(held().join(' ')).toBe(tree);
});

test('a plan takes along its favourites, and the relations that open its general sheet', async () => {
  await begin(
    [
      item('q:project/y:plan'),
      item('p:project/a:folder/x:plan/inner:sheetRelation', { genSheetId: 's', subSheetId: 'other' }),
      item('q:project/y:plan/leadsThere:sheetRelation', { genSheetId: 'ys', subSheetId: 's' }),
      item('q:project/y:plan/stays:sheetRelation', { genSheetId: 'ys', subSheetId: 'other' }),
    ],
    { favorites: { project: ['p', 'p'], plan: ['x', 'y'], task: ['t'] } },
  );
  note('CREATE', { id: 'mark', type: 'favorite', ancestry: pathOf('q') });
  note('DELETE', { id: 'older', type: 'favorite', ancestry: pathOf('p') });
  play('archive a');
  expect(FavoriteCollection.getFavorite()).toEqual({ project: ['q'], plan: ['y'], task: [] });
  expect(SheetRelationsCollection.getSheetRelations('ys').map(({ id }) => id)).toEqual(['stays']);
  expect(SheetRelationsCollection.count).toBe(1);
});

test('only a finished new version of a plan is announced', () => {
  const versions = vi.fn();
  Broadcast.on(ProjectEntriesEvents.onPlanVersionUpdated, versions);
  const announced = ['CREATE 1', 'NORMAL 1', 'UPDATE 1', 'UPDATE 2', 'NORMAL 2', 'NORMAL 2', 'NORMAL 3'].filter(
    (step) => {
      const [status, version] = step.split(' ');
      versions.mockClear();
      note('UPDATE', server.get('x')!, { status, version });
      tell();
      return versions.mock.calls.length;
    },
  );
  expect(announced).toEqual(['NORMAL 2', 'NORMAL 3']);
});

test('a change of one field keeps the others and what is made of them; archived users and categories stay', async () => {
  const category = (id: string, ancestry: string, isFolder = false) => ({
    id,
    type: 'category',
    name: `<${id}>`,
    ancestry,
    isFolder,
  });
  await begin(
    [
      category('top', '/', true),
      category('sub', '/top:CATEGORY', true),
      category('in', '/top:CATEGORY/sub:CATEGORY'),
      category('out', '/'),
      { id: 'org', type: 'organization', name: 'Org', individual: true },
    ],
    {
      users: [
        { id: 'u', name: 'A & B', email: 'u@x' },
        { id: 'nameless', email: '<i>@x' },
      ],
    },
  );
  SheetCollection.pushNewItemWithEv({ id: 's', options: { scale: 2 } });
  note('UPDATE', { id: 'u', type: 'user' }, { email: 'new@x' });
  note('ARCHIVE', { id: 'u', type: 'user' });
  note('UPDATE', { id: 'out', type: 'category' }, { ownerId: 'u' });
  note('ARCHIVE', { id: 'top', type: 'category' });
  note('UPDATE', { id: 'org', type: 'organization' }, { name: 'A & B' });
  play('rename s S');

  expect(SheetCollection.getItemById('s')).toMatchObject({ name: 'S', options: { scale: 2 }, parentId: 'x' });
  expect(OfflineUserCollection.getAllUsers().map(({ escapedName }) => escapedName)).toEqual([
    'Me',
    'A &amp; B',
    '&lt;i&gt;@x',
  ]);
  expect(OrgCollection.getItemById('org')).toMatchObject({ escapedName: 'A &amp; B', isIndividual: true });
  expect(OfflineUserCollection.isDeleted('u')).toBe(true);
  expect(JSON.stringify(OfflineUserCollection.getUser('me'))).not.toContain('secret');
  expect(CategoryCollection.getAllCategories().map(({ escapedName }) => escapedName)).toEqual(['&lt;out&gt;']);
});

test.each([
  [StoreMode.MAIN, 'archive a', ''],
  [StoreMode.RESTORE, 'archive a', 'a x'],
  [StoreMode.RESTORE, 'archive t', 't'],
  [StoreMode.RESTORE, 'archive a; restore a', ''],
  [StoreMode.RESTORE, 'archive x; archive a; restore a', 'x'],
  [StoreMode.RESTORE, 'archive x; archive a, restore a', 'x'],
  [StoreMode.RESTORE, 'archive t; archive x; archive a; erase a', ''],
  [StoreMode.RESTORE, 'archive b', ''],
])('in %s "%s" leaves "%s" in the archive; "b" may not be read', async (mode, script, cached) => {
  let now = 0;
  const clock = vi.spyOn(Date, 'now').mockImplementation(() => ++now);
  fakeSite.mayRead = (path) => !path.includes('/b:');
  AppStore.setMode(mode);
  play(script);
  await letAnswersArrive();
  clock.mockRestore();
  fakeSite.mayRead = () => true;
  const items = Archive.getCachedData({ types: { folder: true, plan: true, task: true } });
  expect(items.map(({ id }) => id).join(' ')).toBe(cached);
  for (const each of items) expect(each).toMatchObject({ archivedDate: expect.any(Number), archiveInitiator: 'me' });
});
