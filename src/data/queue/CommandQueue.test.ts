import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { notify } from '~/kernel/ports/notify';
import { onReadyToSend } from '~/kernel/ports/onReadyToSend';
import { MongoId } from '~/kernel/ids/MongoId';
import { localStore } from '~/kernel/storage/localStore';
import type { RequestFailure } from '~/server/rest/failures/RequestFailure';
import { CommandType } from '~/vocabulary/CommandType';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { BrowserCommands } from './BrowserCommands';
import { CommandQueue } from './CommandQueue';
import { CommandQueueWriteStrategy } from './CommandQueueWriteStrategy';
import { LsQueueRepository } from './LsQueueRepository';

const KEY = 'command-queue-test';
const LOST: RequestFailure = { code: 1000, message: 'Network Error' };
const refusal = (status: number): RequestFailure => ({ status, message: 'No' });

const notices: string[] = [];
/** Those that stay until they are closed. */
const lasting: string[] = [];
const restore: (() => void)[] = [];
let announceReady: () => void;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  restore.push(
    notify.fill((_variant, text, { persist } = {}) => void (persist ? lasting : notices).push(text)),
    onReadyToSend.fill((callback) => (announceReady = callback)),
  );
});

afterEach(() => {
  restore.splice(0).forEach((putBack) => putBack());
  notices.length = lasting.length = 0;
  localStore.remove(KEY);
  localStore.remove('refused-changes');
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/** Each request takes 10 ms; `answer` may refuse it, before or after the server has done the work. */
function makeServer(answer: (what: string) => RequestFailure | undefined | 'lost answer' = () => undefined) {
  const received: string[] = [];
  const done = new Set<string>();
  const send = (what: string, id = what) => {
    let cancel = () => {};
    received.push(what);
    const promise = new Promise<void>((resolve, reject) => {
      const outcome = answer(what);
      if (!outcome || outcome === 'lost answer') done.add(id);
      setTimeout(() => (outcome ? reject(outcome === 'lost answer' ? LOST : outcome) : resolve()), 10);
      cancel = () => reject(undefined);
    });
    return { then: promise.then.bind(promise), asPromise: () => promise, cancel: () => cancel() };
  };
  const api = {
    getItems: async () => [],
    createItem: ({ id }: { id: string }) => send(id),
    patchItem: ([id]: string[], patch: { value: string }[]) => send(`${id}=${patch.map(({ value }) => value).join()}`),
    deleteItem: (ids: string[]) => send(`-${ids.join()}`),
  };
  return { received, done, api };
}

/** A run of the app: what an earlier one has left is in the store. */
function open({ api }: ReturnType<typeof makeServer>) {
  const bus = new EventBus('command-queue-test');
  const events: unknown[] = [];
  bus.on(CommandQueueEvents.noAccess, (id, context) => void events.push([id, context]));
  bus.on(CommandQueueEvents.allRequestsDone, () => void events.push('end'));
  let isOpen = true;
  let isLoggedIn = true;
  bus.on(CalverinEvents.onLogin, () => void (isLoggedIn = true));
  bus.on(CalverinEvents.onLogout, () => void (isLoggedIn = false));
  const queue = new CommandQueue(
    new LsQueueRepository(new BrowserCommands(localStore, KEY)),
    bus,
    () => isOpen,
    () => isLoggedIn,
  );
  queue.install();
  const writes = new CommandQueueWriteStrategy(api as never, 'comment', queue, { log: () => {} });
  return {
    queue,
    writes,
    bus,
    events,
    create: (id: string, ancestry = `/${id}`) => writes.create({ id, ancestry }),
    rename: (id: string, name: string) => writes.update({ id, name: '' }, { id, name }),
    unname: (id: string) => writes.update({ id, name: 'old' }, { id }),
    remove: (...ids: string[]) => writes.remove(ids),
    removeWith: (leaderId: string, id: string) => writes.remove([id], leaderId),
    /** The page is gone; what it had asked the server for is not. */
    close() {
      isOpen = false;
      queue.stop();
      bus.clean();
    },
  };
}

const stored = () => localStore<{ createdDate: number }[]>(KEY) ?? [];
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

test('comments leave once and in order through any trouble', async () => {
  let seed = 1;
  const random = () => {
    seed = (seed * 48271) % 0x7fffffff;
    return seed / 0x7fffffff;
  };
  const failed = new Map<string, number>();
  const server = makeServer((id) => {
    const chance = random();
    if (chance < 0.05) return LOST;
    if (chance < 0.1) return 'lost answer';
    if (chance < 0.15) return refusal(401);
    const errors = failed.get(id) ?? 0;
    failed.set(id, errors + 1);
    return chance < 0.25 && errors < 2 ? refusal(500) : undefined;
  });
  const ids = Array.from({ length: 200 }, (_, index) => `comment-${index}.`);

  let app = open(server);
  announceReady();
  for (const id of ids) {
    await app.create(id, '/task');
    await pass(random() * 2000);
    if (random() < 0.1) {
      app.close();
      app = open(server);
      announceReady();
    }
  }
  await pass(10_000_000);
  app.close();
  expect([...server.done]).toEqual(ids);
  expect(stored()).toEqual([]);
});

test('a change that fails for a while holds back only what builds on it', async () => {
  const errors = [refusal(429), refusal(401), refusal(404)];
  const server = makeServer((what) => (what === 'a.' ? errors.shift() : undefined));
  const app = open(server);
  await app.create('a.');
  await app.rename('a.', 'new');
  await app.create('b.', '/a.:TASK');
  await app.rename('b.', 'new');
  await app.create('c.');
  announceReady();
  await pass(9_999);
  expect(server.received).toEqual([]);
  await pass(1000);
  expect(server.received).toEqual(['a.', 'c.']);
  await pass(60_000);
  expect(server.received).toEqual(['a.', 'c.', 'a.']);
  await pass(10_000);
  // Refused, it waits for the next start, and what builds on it too: the server might take a change of nothing for
  // done.
  await app.create('d.');
  await pass(100);
  expect(server.received.slice(3)).toEqual(['a.', 'd.']);
  expect([stored().length, notices.length, app.events]).toEqual([4, 1, ['end']]);
  announceReady();
  await pass(11_000);
  expect([server.received.slice(5), stored()]).toEqual([['a.', 'a.=new', 'b.', 'b.=new'], []]);
});

test('a change whose server cannot be reached holds back none for the other server, and leaves when it can be', async () => {
  let isAway = true;
  const server = makeServer((what) => (isAway && what.startsWith('form') ? LOST : undefined));
  const app = open(server);
  for (const id of ['form', 'task', 'other task']) await app.create(id);
  await app.queue.start();
  await pass(60_000);
  expect([...server.done]).toEqual(['task', 'other task']);
  isAway = false;
  await pass(60_000);
  expect(stored()).toEqual([]);
});

test.each([
  ['requests are lost twice', [LOST, LOST]],
  ['the server asks for a pause', [refusal(429)]],
])('a comment still leaves before its issue is archived when %s', async (_, failures) => {
  const server: ReturnType<typeof makeServer> = makeServer((what) => {
    if (what === 'comment') return failures.shift() ?? (server.done.has('-task') ? refusal(403) : undefined);
    return undefined;
  });
  const app = open(server);
  await app.create('comment', '/task');
  await app.remove('task');
  await app.queue.start();
  await pass(100_000);
  expect([...server.done]).toEqual(['comment', '-task']);
});

test('what the user may not do is dropped and told', async () => {
  const server = makeServer((what) => (what.startsWith('-') ? refusal(403) : undefined));
  const app = open(server);
  await app.remove('a', 'b');
  await app.create('c');
  await app.queue.start();
  await pass(100);
  expect(server.received).toEqual(['-a,b', 'c']);
  expect(app.events).toEqual([
    ['a', 'comment'],
    ['b', 'comment'],
  ]);
  expect([stored(), lasting.length]).toEqual([[], 1]);
});

test('whoever may not make an item is told once, and not that somebody has deleted it, if he has changed it since', async () => {
  const app = open(makeServer(() => refusal(403)));
  await app.create('a');
  await app.rename('a', 'new');
  await app.queue.start();
  await pass(100);
  expect([stored(), notices.length, lasting.length]).toEqual([[], 0, 1]);
});

test('what the user has typed is told if the server refuses it, of a new issue also what he has added later', async () => {
  const { queue, writes } = open(makeServer(() => refusal(403)));
  const issue = await writes.create({ id: 'a', title: 'Crack', state: 'opened' });
  await writes.update(issue, { ...issue, description: 'a <b>', state: 'completed' });
  const gate = { of: 'By the gate' };
  const form = { id: 'f', data: { state: 'good', posts: [gate] } };
  await writes.update(form, { ...form, data: { state: 'bad', note: 'rope <torn>', posts: [{ ...gate, a: 'no 7' }] } });
  await queue.start();
  await pass(100);
  expect(lasting).toEqual([
    'commandQueue.refusedItem<br>a &lt;b&gt;',
    'commandQueue.refused<br>no 7<br>rope &lt;torn&gt;',
  ]);
});

test('a change that the server drops after a proxy has refused it for a while is told once more, to stay', async () => {
  let answer: RequestFailure = { status: 403, data: '<html>' };
  const app = open(makeServer(() => answer));
  await app.rename('a', 'new');
  await app.queue.start();
  await pass(100_000);
  expect([notices.length, lasting.length]).toEqual([1, 0]);
  answer = refusal(403);
  await pass(100_000);
  expect([stored(), notices.length, lasting]).toEqual([[], 1, ['commandQueue.refusedItem']]);
});

test('what the server refuses in two runs of the app is dropped, and read anew; what failed otherwise stays', async () => {
  const answers: Record<string, RequestFailure> = {
    'a=bad': refusal(409),
    'b=odd': { code: 106, message: 'Wrong access token' },
    'c=odd': { status: 403, data: '<html>' },
    'd=odd': { status: 403, data: '' },
  };
  const server = makeServer((what) => answers[what]);
  const first = open(server);
  await first.rename('a', 'bad');
  await first.rename('b', 'odd');
  await first.rename('c', 'odd');
  await first.rename('d', 'odd');
  for (let start = 0; start < 2; start++) {
    await first.queue.start();
    await pass(100);
  }
  expect([first.events, stored().length, notices.length, lasting.length]).toEqual([[], 4, 4, 0]);
  first.close();
  const second = open(server);
  await second.queue.start();
  await pass(100);
  expect(server.received).toEqual([1, 2, 3].flatMap(() => Object.keys(answers)));
  expect(lasting).toHaveLength(1);
  expect([second.events, stored()]).toMatchObject([
    [['a', 'comment']],
    ['b', 'c', 'd'].map((entityId) => ({ entityId })),
  ]);
  expect(localStore('refused-changes')).toEqual([]);
});

test.each<[string, RequestFailure]>([
  ['a page', { status: 405, data: '<html>' }],
  ['a record of its own', { message: '' }],
])(
  'what a proxy has refused with %s is sent when it lets it pass, although the app was online all the time',
  async (_, answer) => {
    let isBlocked = true;
    const server = makeServer(() => (isBlocked ? answer : undefined));
    const app = open(server);
    await app.rename('a', 'new');
    await app.queue.start();
    await pass(50_000);
    // The server behind it may only be replaced. Who is told of that enters the change again.
    expect(notices).toEqual([]);
    await pass(400_000);
    isBlocked = false;
    await pass(400_000);
    expect([stored(), notices.length]).toEqual([[], 1]);
  },
);

test('what builds on a new item waits while a proxy refuses that, also in later runs of the app', async () => {
  let isBlocked = true;
  const server: ReturnType<typeof makeServer> = makeServer((what) => {
    if (what === 'task') return isBlocked ? { status: 403, data: '<html>' } : undefined;
    return server.done.has('task') ? undefined : refusal(404);
  });
  let app = open(server);
  await app.create('task');
  await app.rename('task', 'new');
  await app.create('comment', '/task');
  for (let run = 0; run < 2; run++) {
    await app.queue.start();
    await pass(100_000);
    app.close();
    app = open(server);
  }
  isBlocked = false;
  await app.queue.start();
  await pass(100_000);
  expect([...server.done]).toEqual(['task', 'task=new', 'comment']);
});

test('a refused value does not come back over the one that the server has taken instead', async () => {
  let isLocked = true;
  const server = makeServer(() => (isLocked ? refusal(409) : undefined));
  const app = open(server);
  const pushed = (entity: string, ...paths: string[]) => ({
    ...{ id: MongoId.create(), createdDate: 1, entityId: entity, context: 'comment', action: CommandType.UPDATE },
    data: { ids: [entity], patch: paths.map((path) => ({ op: 'replace', path, value: `${path}${isLocked ? 1 : 2}` })) },
  });
  await app.queue.start();
  await app.queue.push(pushed('a', '/name', '/date'));
  await app.queue.push(pushed('b', '/data/name', '/data/size'));
  await pass(100);
  isLocked = false;
  await app.queue.push(pushed('a', '/name'));
  await app.queue.push(pushed('b', '/data'));
  await pass(100);
  await app.queue.start();
  await pass(100);
  expect(server.received.slice(2)).toEqual(['a=/name2', 'b=/data2', 'a=/date1']);
  expect([stored(), app.queue.hasUnsent()]).toEqual([[], false]);
});

test('updates join while the queue rests, also those made at once', async () => {
  const server = makeServer();
  const app = open(server);
  await Promise.all([app.rename('a', '1'), app.create('b'), app.rename('a', '2')]);
  await app.queue.start();
  await Promise.all([app.rename('a', '3'), app.rename('a', '4')]);
  await pass(100);
  expect(server.received).toEqual(['a=1,2', 'b', 'a=3', 'a=4']);
});

test('of several changes of one item, those that the user may still make arrive, although another is refused', async () => {
  const server = makeServer((what) => (what.includes('text') ? refusal(403) : undefined));
  const app = open(server);
  const change = (path: string, value: string) =>
    app.queue.push({
      ...{ id: MongoId.create(), createdDate: 1, entityId: 'a', context: 'comment', action: CommandType.UPDATE },
      data: { ids: ['a'], patch: [{ op: 'replace', path, value }] },
    });
  for (const state of ['completed', 'opened']) await change('/state', state);
  await change('/title', 'text');
  await app.queue.start();
  await pass(100);
  expect([server.received, [...server.done]]).toEqual([['a=completed,opened', 'a=text'], ['a=completed,opened']]);
});

test('the form of an inspection stays if the server refuses to remove the inspection, or the form from it, at once or in two runs of the app', async () => {
  let status = 409;
  const server = makeServer((what) => (/^-?request/.test(what) ? refusal(status) : undefined));
  const app = open(server);
  await app.queue.start();
  const removeBoth = async (id: string) => {
    await app.remove(`request-${id}`);
    await app.removeWith(`request-${id}`, `form-${id}`);
    await pass(100);
  };
  await removeBoth('a');
  expect(app.queue.hasUnsent()).toBe(true);
  app.close();
  const next = open(server);
  await next.queue.start();
  await pass(100);
  expect(next.queue.hasUnsent()).toBe(false);
  status = 403;
  await next.remove('request-b');
  await next.removeWith('request-b', 'form-b');
  await pass(100);
  await next.unname('request-c');
  // The answer comes before a slow phone has asked for the next removal.
  await pass(100);
  await next.removeWith('request-c', 'form-c');
  await pass(100);
  expect(server.received).toEqual(['-request-a', '-request-a', '-request-b', 'request-c=,']);
  expect(next.events.filter(Array.isArray).map(([id]) => id)).toEqual([
    ...['form-a', 'request-a', 'form-b', 'request-b'],
    ...['request-c', 'form-c'],
  ]);
});

test('the form of an inspection that was made and removed without a connection goes, although the server never took the inspection', async () => {
  const server = makeServer((what) => (what.startsWith('request') ? refusal(403) : undefined));
  const app = open(server);
  await app.create('form');
  await app.create('request');
  await app.rename('request', 'new');
  await app.remove('request');
  await app.removeWith('request', 'form');
  await app.queue.start();
  await pass(100);
  expect(server.received).toEqual(['form', 'request', 'request=new', '-request', '-form']);
});

type App = ReturnType<typeof open>;

test.each<[string, (app: App, reopen: () => App) => Promise<App | void>, string[]]>([
  [
    'the first of two that a lost connection has left',
    async (app) => {
      await app.queue.start();
      await Promise.all([app.rename('a.', '1'), app.rename('a.', '2')]);
      app.queue.stop();
    },
    ['a.=1', 'a.=1', 'a.=2', 'a.=b.'],
  ],
  [
    'one that the server has refused before a restart',
    async (app, reopen) => {
      await app.rename('a.', 'bad');
      await app.queue.start();
      await pass(100);
      return reopen();
    },
    ['a.=bad', 'a.=bad', 'a.=b.'],
  ],
  [
    'one that goes ahead of the item which it names',
    async (app) => {
      await app.rename('a.', '1');
      await app.create('b.');
    },
    ['a.=1', 'b.', 'a.=b.'],
  ],
])('an update does not join %s', async (_, prepare, received) => {
  const server = makeServer((what) => (what.includes('bad') ? refusal(400) : undefined));
  const first = open(server);
  const app = (await prepare(first, () => (first.close(), open(server)))) ?? first;
  await app.rename('a.', 'b.');
  await app.queue.start();
  await pass(100);
  expect(server.received).toEqual(received);
});

test.each([
  ['keeps its place when the server is well again', 3, ['a.', 'b.']],
  ['lets the conversation go on when it is the only one to fail', Infinity, ['b.']],
])('a comment that has failed for minutes %s', async (_, failures, done) => {
  const server = makeServer((id) => (id === 'a.' && failures-- > 0 ? refusal(502) : undefined));
  const app = open(server);
  await app.create('a.', '/task');
  await app.queue.start();
  await pass(150_000);
  await app.create('b.', '/task');
  await pass(100);
  expect([...server.done]).toEqual(done);
});

test('a comment that fails is tried again once a minute, however often the queue was started or comments were added', async () => {
  const server = makeServer((id) => (id === 'a.' ? refusal(502) : undefined));
  const app = open(server);
  await app.create('a.', '/task');
  for (let start = 0; start < 4; start++) {
    app.queue.stop();
    await app.queue.start();
    await pass(1000);
  }
  await pass(150_000);
  for (const id of ['b.', 'c.']) {
    await app.create(id, '/task');
    await pass(1000);
  }
  server.received.length = 0;
  await pass(300_000);
  expect(server.received).toEqual(Array(5).fill('a.'));
});

test('a command without a handler, and a store that could not be read at first, stop nothing', async () => {
  const server = makeServer();
  const app = open(server);
  await app.queue.push({ id: 'x', createdDate: 1, entityId: 'x', context: 'gone', action: 'create', data: {} });
  await app.create('a');
  vi.spyOn(LsQueueRepository.prototype, 'getAll').mockRejectedValueOnce(new Error('busy'));
  announceReady();
  await pass(21_000);
  expect([server.received, stored().length]).toEqual([['a'], 1]);
});

test('a push during the start is not sent ahead, nor with an earlier date when the clock is set back', async () => {
  const server = makeServer();
  const app = open(server);
  await app.create('a');
  vi.setSystemTime(0);
  const start = app.queue.start();
  await app.create('b');
  const [a, b] = stored();
  expect(b!.createdDate).toBeGreaterThan(a!.createdDate);
  await start;
  await pass(100);
  expect(server.received).toEqual(['a', 'b']);
});

test('a lost connection stops the queue until the server is back', async () => {
  let isLost = true;
  const server = makeServer(() => (isLost ? LOST : undefined));
  const app = open(server);
  await app.create('a');
  await app.queue.start();
  await pass(20);
  expect([app.queue.isWorking, server.received]).toEqual([false, ['a']]);
  isLost = false;
  await pass(10_000);
  expect([app.queue.isWorking, server.received]).toEqual([true, ['a', 'a']]);
  app.bus.trig(OnlineCheckEvents.offline, false);
  await pass(9_999);
  expect(app.queue.isWorking).toBe(true);
  await pass(1);
  expect(app.queue.isWorking).toBe(false);
});

test('a purge forgets the changes, a reload of the data does not', async () => {
  const app = open(makeServer());
  await app.create('a');
  app.bus.trig(PurgeCacheEvents.pleaseDropCollection);
  await pass(0);
  expect([stored().length, app.queue.hasUnsent()]).toEqual([1, true]);
  app.bus.trig(PurgeCacheEvents.onBeforePurge);
  await pass(0);
  expect([stored().length, app.queue.hasUnsent()]).toEqual([0, false]);
});

test('nothing is sent while nobody is logged in', async () => {
  const server = makeServer();
  const app = open(server);
  announceReady();
  await pass(10_000);
  app.bus.trig(CalverinEvents.onLogout);
  await app.create('a');
  announceReady();
  await pass(100_000);
  expect(server.received).toEqual([]);
  app.bus.trig(CalverinEvents.onLogin, {});
  await pass(100);
  expect(server.received).toEqual(['a']);
});

test('a full storage is no success', async () => {
  const app = open(makeServer());
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new Error('full');
  });
  await expect(app.create('a')).rejects.toThrow();
});

test('an entity that the server does not know yet is given with its later changes', async () => {
  const { queue, create, rename, remove } = open(makeServer());
  for (const id of ['a', 'b']) await create(id);
  await rename('a', 'new');
  await rename('known', 'new');
  await remove('b');
  expect([...(await queue.getUnsentCreations())]).toEqual([
    ['a', { id: 'a', type: 'comment', ancestry: '/a', name: 'new' }],
    ['b', undefined],
  ]);
});

test('an item goes out as it was stored, even if somebody changes the object afterwards', async () => {
  const server = makeServer();
  const app = open(server);
  (await app.create('a')).id = 'changed';
  await app.queue.start();
  (await app.create('b')).id = 'changed';
  await pass(100);
  expect(server.received).toEqual(['a', 'b']);
});

test('a new item goes out under the id by which the app knows it', async () => {
  const server = makeServer();
  const app = open(server);
  const { id } = await app.create('');
  await app.queue.start();
  expect([id, server.received]).toEqual([expect.stringMatching(/^[\da-f]{24}$/), [id]]);
});
