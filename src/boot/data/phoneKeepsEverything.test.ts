import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppConfig } from '~/kernel/config/AppConfig';
import { MongoId } from '~/kernel/ids/MongoId';
import { notify } from '~/kernel/ports/notify';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import type { Faults } from '../../../local/phone/Faults';
import { makeRandom, pass, type RunOptions, settle, SOCKET, WorldPhone, WorldServer } from './phoneWorld.testing';

type Run = Awaited<ReturnType<WorldPhone['start']>>;

const formerServer = AppConfig.server;
let restoreNotify = () => {};

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  for (const level of ['error', 'warn', 'log', 'info'] as const) vi.spyOn(console, level).mockImplementation(() => {});
  vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('me');
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  AppConfig.server = { ...formerServer, wsStream: SOCKET };
  restoreNotify = notify.fill(() => {});
});
afterEach(() => {
  AppConfig.server = formerServer;
  restoreNotify();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/** Returns undefined if the app was killed before the work had ended. */
async function drive<Result>(faults: Faults, work: Promise<Result>): Promise<{ result: Result } | undefined> {
  let outcome: { result: Result } | { failure: unknown } | undefined;
  work.then(
    (result) => (outcome = { result }),
    (failure: unknown) => (outcome = { failure }),
  );
  while (!outcome && !faults.isStopped) await pass(50, 50);
  if (faults.isStopped) {
    await faults.stopped;
    return undefined;
  }
  if ('failure' in outcome!) throw outcome.failure;
  return outcome;
}

/**
 * Returns false for a change that the user is told has failed: before the download is complete, only the server knows
 * the task. Returns undefined if the app was killed.
 */
async function attempt(run: Run, work: Promise<unknown>): Promise<boolean | undefined> {
  const outcome = work.then(
    () => true,
    () => false,
  );
  return (await drive(run.faults, outcome))?.result;
}

/** Starts the app again and again until a run gets through its start. */
async function startUntilUp(phone: WorldPhone, options: RunOptions, stopSoon?: () => number): Promise<Run> {
  for (;;) {
    // What a killed app has handed to the storage is written first.
    await settle();
    let faults!: Faults;
    const start = phone.start(options, (made) => {
      faults = made;
      const nth = stopSoon?.();
      // Not by parity: a change makes two writes, and one of them would always be hit in the same way.
      if (nth) made.add({ nth, stop: (nth >> 1) % 2 ? 'before' : 'after' });
    });
    const run = await drive(faults, start);
    if (run) return run.result;
  }
}

/** Starts the app, and waits until it has downloaded everything and is quiet again. */
async function startWithCopy(phone: WorldPhone, options: RunOptions = {}): Promise<Run> {
  const run = await startUntilUp(phone, options);
  await passUntil(() => run.copy.isComplete(), 'the first download');
  await pass(30_000);
  return run;
}

async function passUntil(isThere: () => boolean | Promise<boolean>, what: string): Promise<void> {
  for (let passed = 0; !(await isThere()); passed += 2000) {
    if (passed > LONGEST_WAIT_MS) throw new Error(`never came: ${what}`);
    await pass(2000);
  }
}

type Values = Readonly<Record<string, unknown>> | undefined;

const shown = (row: Values): string =>
  row ? JSON.stringify([row.title || '', row.dueDate ?? null, row.categoryIds || []]) : 'none';

/** Each round costs about half a second. `VITE_ROUNDS=250` runs a thousand of each kind. */
const ROUNDS = Number(import.meta.env.VITE_ROUNDS ?? 12);
const TIMEOUT_MS = 60_000 + ROUNDS * 5000;
/** By the clock of the faked timers. */
const LONGEST_WAIT_MS = 3_600_000;
const SEEDS = [1, 2, 3, 4];

test.each(SEEDS)(
  'whatever was confirmed is there after a stop at any write (seed %i)',
  { timeout: TIMEOUT_MS },
  async (seed) => {
    const random = makeRandom(seed);
    const server = new WorldServer();
    for (let index = 0; index < 5; index++) server.create({ id: `t${index}`, title: `Task ${index}`, dueDate: index });
    const phone = new WorldPhone(server, () => random(2) * random(80));
    const first = await startUntilUp(phone, {});
    await passUntil(() => first.copy.isComplete(), 'the first download');
    first.kill();

    const expected = new Map<string, Values>([...server.tasks].map(([id, task]) => [id, task]));
    let serial = 0;
    for (let stops = 0; stops < ROUNDS; stops++) {
      const run = await startUntilUp(phone, { isOnline: () => false }, () => random(90) + 1);
      let inFlight: { id: string; after: Values } | undefined;
      while (!run.faults.isStopped) {
        const ids = [...expected].filter(([, values]) => values).map(([id]) => id);
        const id = ids[random(ids.length)] ?? '';
        const before = expected.get(id);
        const kind = random(10);
        const title = `Title ${++serial}`;
        let work: Promise<unknown>;
        if (!before || kind === 0) {
          const made = MongoId.create();
          inFlight = { id: made, after: { title, dueDate: 5 } };
          work = run.tasks.create({ id: made, title, dueDate: 5, ancestry: '/p:PROJECT' });
        } else if (kind === 1 && ids.length > 3) {
          inFlight = { id, after: undefined };
          work = run.tasks.remove([id]);
        } else {
          const changes = [{ title }, { dueDate: null }, { dueDate: serial }, { categoryIds: [title, 'b'] }][
            random(4)
          ]!;
          inFlight = { id, after: { ...before, ...changes } };
          work = run.tasks.update({ id, ...changes });
        }
        if (await drive(run.faults, work)) {
          expected.set(inFlight.id, inFlight.after);
          inFlight = undefined;
        }
      }
      run.kill();

      const next = await startUntilUp(phone, { isOnline: () => false });
      const rows = (await drive(next.faults, next.readRows()))!.result;
      next.kill();
      for (const [id, values] of expected) {
        const allowed = [shown(values), ...(inFlight?.id === id ? [shown(inFlight.after)] : [])];
        expect(allowed, `seed ${seed}, stop ${stops}, ${id}`).toContain(shown(rows.get(id)));
      }
      if (inFlight) expected.set(inFlight.id, rows.get(inFlight.id));
    }
  },
);

test.each(SEEDS)(
  'each change reaches the server, and both end up alike (seed %i)',
  { timeout: TIMEOUT_MS },
  async (seed) => {
    const random = makeRandom(seed * 31);
    const server = new WorldServer();
    for (let index = 0; index < 210; index++) server.create({ id: `t${index}`, title: 'Old', dueDate: index });
    const phone = new WorldPhone(server, () => random(2) * random(80));
    let isCalm = false;
    let isOnline = true;
    const trouble = () => (isCalm ? undefined : ([undefined, 'lost', 'lost answer', 'broken'] as const)[random(12)]);
    const options = () => ({ trouble, isOnline: () => isOnline, isUpdated: random(5) === 0 });

    const titles = new Map<string, (string | undefined)[]>();
    const removed = new Set<string>();
    let serial = 1000;
    for (let round = 0; round < ROUNDS; round++) {
      const run = await startUntilUp(phone, options(), () => (random(2) ? random(150) + 1 : 0));
      for (let step = 0; step < 8 && !run.faults.isStopped; step++) {
        await pass(random(3) * 4000);
        const colleagues = `t${random(210)}`;
        server.isLocked = () => false;
        const [path, value] = random(2) ? ['/note', `Note ${serial}`] : ['/dueDate', serial];
        if (random(2)) server.patch([colleagues], [{ op: 'replace', path, value }]);
        server.isLocked = () => random(6) === 0;
        const restored = random(4) ? undefined : server.tasks.get(colleagues);
        if (restored) {
          server.remove([colleagues]);
          // Both events may reach the phone's copy together, or the removal alone.
          if (random(2)) await settle();
          server.restore(restored);
        }
        // What happened before is forgotten by the server, as after weeks.
        if (random(12) === 0) server.events.splice(0, random(server.events.length));
        if (random(6) === 0) {
          isOnline = !isOnline;
          if (isOnline) run.connect();
        }
        const rows = await drive(run.faults, run.readRows());
        const ids = [...(rows?.result.keys() ?? [])].filter((id) => !removed.has(id));
        const id = ids[random(ids.length || 1)];
        const title = `${++serial}`;
        const kind = random(8);
        if (!id || kind < 2) {
          const made = MongoId.create();
          if (kind === 0) server.forbidden.add(made);
          const isDone = await attempt(run, run.tasks.create({ id: made, title, ancestry: '/p:PROJECT' }));
          if (isDone) titles.set(made, [title]);
          else if (isDone === undefined) titles.set(made, [undefined, title]);
        } else if (kind === 2) {
          removed.add(id);
          await attempt(run, run.tasks.remove([id]));
        } else {
          const more = random(2) ? { dueDate: serial } : {};
          const isDone = await attempt(run, run.tasks.update({ id, title, ...more }));
          if (isDone) titles.set(id, [title]);
          // Killed in the middle, the change may have been kept or not.
          else if (isDone === undefined) titles.set(id, [...(titles.get(id) ?? ['Old']), title]);
        }
      }
      run.kill();
    }

    [isCalm, isOnline] = [true, true];
    server.isLocked = () => false;
    const last = await startUntilUp(phone, options());
    last.connect();
    const { queue, copy, readRows } = last;
    await passUntil(() => !queue.hasUnsent() && copy.isComplete(), 'the end of the queue');
    await pass(200_000, 5000);

    const rows = await readRows();
    const describe = (items: ReadonlyMap<string, Values>) =>
      [...items].map(([id, item]) => `${id} ${shown(item)} ${(item!.note as string) || ''}`).toSorted();
    expect(describe(rows), `seed ${seed}`).toEqual(describe(server.tasks));
    for (const [id, allowed] of titles) {
      if (server.forbidden.has(id) || removed.has(id)) continue;
      expect(allowed, `seed ${seed}, ${id}`).toContain(server.tasks.get(id)?.title);
    }
    const creations = server.log.filter((entry) => entry.startsWith('+'));
    expect(new Set(creations).size).toBe(creations.length);
  },
);

test.each([
  ['the user has changed it since', 'broken', 'mine'],
  ['the answer to the earlier change of the user is still on its way', undefined, 'theirs'],
] as const)('a colleague changes a title, and %s', async (_, fault, expected) => {
  const server = new WorldServer();
  server.create({ id: 'a', title: 'old' });
  let trouble: typeof fault;
  const run = await startWithCopy(new WorldPhone(server), { trouble: () => trouble });
  const patch = server.patch.bind(server);
  const changeByColleague = () => patch(['a'], [{ op: 'replace', path: '/title', value: 'theirs' }]);
  vi.spyOn(server, 'patch').mockImplementationOnce((...change) => {
    const answer = patch(...change);
    changeByColleague();
    return answer;
  });
  trouble = fault;
  const update = run.tasks.update({ id: 'a', title: 'mine' });
  await pass(50, 1);
  await update;
  if (fault) changeByColleague();
  await settle();
  const seen = async () => [(await run.readRows()).get('a')!.title, (await run.query.getById('a'))!.title];
  expect(await seen()).toEqual([expected, expected]);
  run.kill();
});

test('a change that is lost on its way stays on the phone, although the event of an earlier one has come meanwhile', async () => {
  const server = new WorldServer();
  server.create({ id: 'a', title: 'old' });
  let isOnline = true;
  const held: Parameters<NonNullable<typeof server.listener>>[0][] = [];
  const trouble = () => {
    if (!held.length) return undefined;
    listener!(held.shift()!);
    return 'lost answer' as const;
  };
  const run = await startWithCopy(new WorldPhone(server), { trouble, isOnline: () => isOnline });
  const { listener } = server;
  server.listener = (events) => void held.push(events);
  await drive(run.faults, run.tasks.update({ id: 'a', title: 'first' }));
  await passUntil(() => held.length > 0, 'the event');
  server.listener = undefined;
  const update = run.tasks.update({ id: 'a', title: 'second' });
  await pass(20, 1);
  isOnline = false;
  await update;
  await pass(1000, 50);
  expect([(await run.readRows()).get('a')!.title, run.queue.hasUnsent()]).toEqual(['second', true]);
  run.kill();
});

test.each(['before', 'after'])(
  'what the user has sent stays when an older event comes %s the answer, and gives way to a newer one',
  async (time) => {
    const server = new WorldServer();
    server.create({ id: 'a', title: 'old', categoryIds: ['x'] });
    const held: (() => void)[] = [];
    let isDue = false;
    const trouble = () => (isDue && held.shift()?.(), undefined);
    const run = await startWithCopy(new WorldPhone(server), { trouble });
    await drive(run.faults, run.query.getById('a'));
    const { listener } = server;
    server.listener = (events) => void held.push(() => listener!(events));
    const changeByColleague = (title: string, ...categoryIds: string[]) =>
      server.patch(
        ['a'],
        Object.entries({ title, categoryIds }).map(([name, value]) => ({ op: 'replace', path: `/${name}`, value })),
      );
    const seen = async () =>
      [(await run.readRows()).get('a')!, (await run.query.getById('a'))!].map(({ title, categoryIds }) => [
        title,
        (categoryIds as string[]).toSorted().join(),
      ]);

    changeByColleague('theirs', 'x', 'theirs');
    isDue = time === 'before';
    await run.tasks.update({ id: 'a', title: 'mine', categoryIds: ['x', 'mine'] });
    await passUntil(() => !run.queue.hasUnsent(), 'the answer');
    isDue = false;
    if (time === 'after') held.shift()!();
    await settle();
    const both = ['mine', 'mine,theirs,x'];
    expect(await seen()).toEqual([both, both]);
    changeByColleague('newer', 'x');
    while (held.length) held.shift()!();
    await settle();
    expect(await seen()).toEqual([
      ['newer', 'x'],
      ['newer', 'x'],
    ]);
    run.kill();
  },
);

test('what the server has stored otherwise than it was sent comes to the phone', async () => {
  const server = new WorldServer();
  server.create({ id: 'a', title: 'old' });
  const run = await startWithCopy(new WorldPhone(server));
  const patch = server.patch.bind(server);
  vi.spyOn(server, 'patch').mockImplementation((ids, [change]) => patch(ids, [{ ...change!, value: 'trimmed' }]));
  await drive(run.faults, run.tasks.update({ id: 'a', title: 'trimmed ' }));
  await pass(30_000);
  const seen = await drive(run.faults, run.query.getById('a'));
  expect([(await run.readRows()).get('a')!.title, seen?.result?.title]).toEqual(['trimmed', 'trimmed']);
  run.kill();
});

test('a refused text goes from the phone, and can be entered again', async () => {
  const server = new WorldServer();
  server.create({ id: 'a', title: 'a' });
  const run = await startWithCopy(new WorldPhone(server));
  const patch = vi.spyOn(server, 'patch').mockImplementationOnce(() => {
    throw { status: 403, message: 'No' };
  });
  const read = async () => (await drive(run.faults, run.query.getById('a')))!.result!;
  const seen = async () => [(await run.readRows()).get('a')!.note, (await read()).note];
  const enter = (note: string) => drive(run.faults, run.tasks.update({ id: 'a', note }));
  await enter('first');
  await pass(300, 50);
  expect(await seen()).toEqual(['first', 'first']);

  // Entered while the phone asks what the server has.
  patch.mockImplementationOnce(() => {
    throw { status: 500 };
  });
  await drive(run.faults, run.tasks.update({ id: 'a', title: 'since' }));
  await pass(3000, 50);
  expect(await seen()).toEqual(['', undefined]);
  expect((await read()).title).toBe('since');
  await enter('first');
  await pass(120_000);
  expect(server.tasks.get('a')).toMatchObject({ title: 'since', note: 'first' });
  run.kill();
});

test('an item that is restored again while its load is repeated stays on the phone', async () => {
  const server = new WorldServer();
  for (const id of ['a', 'b']) server.create({ id, title: id });
  const phone = new WorldPhone(server);
  let trouble: 'broken' | undefined;
  const run = await startWithCopy(phone, { trouble: () => trouble });
  const restoreAgain = async () => {
    const task = server.tasks.get('a')!;
    server.remove(['a']);
    await settle();
    server.restore(task);
    await settle();
  };
  trouble = 'broken';
  await restoreAgain();
  await pass(1000);
  trouble = undefined;
  const answering = vi.spyOn(server.tasks, 'values');
  for (let passed = 0; !answering.mock.calls.length && passed < 70_000; passed++) await pass(1, 1);
  await restoreAgain();
  await pass(300_000);
  expect([...(await run.readRows()).keys()].toSorted()).toEqual(['a', 'b']);
  run.kill();
});

test('an item that the phone cannot store is asked for only once', async () => {
  const server = new WorldServer();
  server.create({ id: 'a', title: 'a' });
  const run = await startWithCopy(new WorldPhone(server));
  const reading = vi.spyOn(server.tasks, 'values');
  server.restore({ id: 'b', type: 'task', dueDate: 'soon' });
  await pass(300_000);
  expect(reading).toHaveBeenCalledOnce();
  run.kill();
});

test.each([
  ['knows no event', false],
  ['knows only an event that the server has forgotten', true],
])('a phone that %s reads everything anew once, and goes on with what it has', async (_, isForgotten) => {
  const server = new WorldServer();
  for (const id of ['changed', 'removed', 'same']) {
    if (isForgotten) server.create({ id, title: 'old' });
    else server.tasks.set(id, { id, type: 'task', title: 'old', ancestry: '/p:PROJECT' });
  }
  const phone = new WorldPhone(server);
  const first = await startUntilUp(phone, {});
  await passUntil(() => first.copy.isComplete(), 'the first download');
  await pass(30_000);
  first.kill();
  server.remove(['removed']);
  server.create({ id: 'added', title: 'new' });
  server.patch(['changed'], [{ op: 'replace', path: '/title', value: 'new' }]);
  server.events.splice(0, server.events.length - 1);

  let isOnline = false;
  const run = await startUntilUp(phone, { isOnline: () => isOnline });
  const read = async () => {
    const found = await drive(run.faults, run.query.getByIds(['changed', 'removed', 'added', 'same']));
    return found!.result.map(({ title }) => String(title)).toSorted();
  };
  expect(await read()).toEqual(['old', 'old', 'old']);
  isOnline = true;
  run.connect();
  await pass(100, 1);
  expect(run.copy.getMissingTypes()).toEqual([]);
  await pass(120_000);
  expect([...(await run.readRows()).keys()].toSorted()).toEqual(['added', 'changed', 'same']);
  isOnline = false;
  expect(await read()).toEqual(['new', 'new', 'old']);

  isOnline = true;
  const reading = vi.spyOn(server.tasks, 'values');
  run.connect();
  await pass(120_000);
  expect(reading).not.toHaveBeenCalled();
  run.kill();
});

const PINNED = '/p:PROJECT/d:PLAN/s:SHEET';

test.each<[string, (server: WorldServer, run: Run) => unknown, string[], trouble?: 'broken']>([
  [
    'a colleague pins',
    (server) => server.patch(['a'], [{ op: 'replace', path: '/ancestry', value: PINNED }]),
    [PINNED],
  ],
  [
    'a colleague pins out of the reach of the user',
    (server) => {
      server.patch(['a'], [{ op: 'replace', path: '/ancestry', value: PINNED }]);
      server.tasks.delete('a');
    },
    [],
  ],
  ['the user pins', (_, run) => run.tasks.update({ id: 'a', ancestry: PINNED }), [PINNED], 'broken'],
  [
    'the user pins while a colleague comments on it',
    async (_, run) => {
      await run.tasks.update({ id: 'a', ancestry: PINNED });
      await run.database.create('comment', [{ id: 'c', ancestry: '/p:PROJECT/a:TASK' }]);
    },
    [PINNED],
  ],
  [
    'the user may not pin',
    (server, run) => {
      vi.spyOn(server, 'patch').mockImplementation(() => {
        throw { status: 403 };
      });
      return run.tasks.update({ id: 'a', ancestry: PINNED });
    },
    ['/p:PROJECT'],
  ],
])('the comments of a task that %s go where it goes', async (_, pin, places, fault) => {
  const server = new WorldServer();
  server.create({ id: 'a', title: 'a' });
  let trouble: typeof fault;
  const run = await startWithCopy(new WorldPhone(server), { trouble: () => trouble });
  await run.database.create('comment', [{ id: 'c', ancestry: '/p:PROJECT/a:TASK', text: 'Done' }]);
  trouble = fault;
  void pin(server, run);
  await pass(60_000);
  const read = async (type: string) =>
    (await run.database.read(type, SpecificationUtils.findAll())).map(({ ancestry }) => ancestry);
  expect(await read('task')).toEqual(places);
  expect(await read('comment')).toEqual(places.map((place) => `${place}/a:TASK`));
  run.kill();
});

test('an answer that comes after a logout leaves nothing for the next user', async () => {
  const server = new WorldServer();
  server.create({ id: 'a', title: 'a' });
  const phone = new WorldPhone(server);
  const answering = vi.spyOn(server.tasks, 'values');
  const run = await startUntilUp(phone, {});
  for (let passed = 0; !answering.mock.calls.length && passed < 70_000; passed++) await pass(1, 1);
  await run.copy.reset();
  server.tasks.clear();
  await passUntil(() => run.copy.isComplete(), 'the next download');
  expect([...(await run.readRows()).keys()]).toEqual([]);
  run.kill();
});

test('a phone that is killed after its tables were emptied downloads them again', async () => {
  const server = new WorldServer();
  server.create({ id: 'a', title: 'a' });
  let lost = 0;
  const phone = new WorldPhone(server, () => lost);
  const run = await startUntilUp(phone, {});
  await passUntil(() => run.copy.isComplete(), 'the first download');
  await run.copy.reset();
  run.kill();
  lost = 1;
  const next = await startUntilUp(phone, {});
  await passUntil(() => next.copy.isComplete(), 'the next download');
  expect([...(await next.readRows()).keys()]).toEqual(['a']);
  next.kill();
});

test('a new item is found by its id while the server does not have it yet', async () => {
  const server = new WorldServer();
  server.create({ id: 'a', title: 'a' });
  const run = await startUntilUp(new WorldPhone(server), {});
  await passUntil(() => run.copy.isComplete(), 'the first download');
  vi.spyOn(server, 'create').mockImplementation(() => {
    throw { status: 500 };
  });
  await drive(run.faults, run.tasks.create({ id: 'b', title: 'b' }));
  const found = await drive(run.faults, run.query.getByIds(['a', 'b', 'unknown']));
  expect(found!.result.map(({ id, title }) => `${id} ${title}`)).toEqual(['a a', 'b b']);
  run.kill();
});
