import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Fields, flag, integer, list, text } from '~/data/core/entity/fields';
import { EventBus } from '~/kernel/base/EventBus';
import { platform } from '~/kernel/base/platform';
import { AppConfig } from '~/kernel/config/AppConfig';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { DatabaseEvents } from '~/vocabulary/events/DatabaseEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { SyncServiceEvents } from '~/vocabulary/events/SyncServiceEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { busEvent } from '~/vocabulary/eventTable';
import type { IdMap } from '~/vocabulary/payloads';
import type { EventSource } from './EventsBroker';
import type { LocalCopy } from './LocalCopy';
import { PlatformSyncService } from './PlatformSyncService';
import { SyncService } from './SyncService';

const updated = (name: string) => busEvent<[changes: PlainItem]>(`${name}-updated`);
const removed = (name: string) => busEvent<[ids: IdMap]>(`${name}-removed`);

const context = (name: string, fields: Fields = {}): EventSource => ({
  name,
  fields,
  domainEventNames: () => ({
    CREATE: updated(name),
    UPDATE: updated(name),
    ARCHIVE: removed(name),
    DELETE: removed(name),
  }),
  localEventNames: () => ({ UPDATE: updated(name), DELETE: removed(name) }),
  additionalData: () => (name === 'task' ? { 'task-updated': 'id' } : undefined),
});
const CONTEXTS = [
  context('task', { title: text, points: list(), isReopened: flag, position: integer }),
  context('comment'),
  context('project'),
  context('assignment', { roleId: text }),
  context('permission'),
];
const EVENTS = CONTEXTS.flatMap(({ name }) => [updated(name), removed(name)]);

const tick = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

const formerServer = AppConfig.server;
beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('me');
  AppConfig.server = { ...formerServer, wsStream: 'ws://main', additionalWsStream: 'ws://other' };
});
afterEach(() => {
  AppConfig.server = formerServer;
  vi.restoreAllMocks();
  vi.useRealTimers();
});

function start(localCopy?: Partial<LocalCopy>, replayFailures: object[] = []) {
  const bus = new EventBus('sync-test');
  const heard: unknown[][] = [];
  for (const name of [...EVENTS, SyncServiceEvents.parentWasRemoved]) {
    bus.on(name, (payload, extra) => void heard.push([name, payload, ...(extra ? [extra] : [])]));
  }
  const asked: unknown[] = [];
  const get = async (path: string, { queryParams }: { queryParams: { lastId?: string } }) => {
    asked.push(queryParams.lastId ? `${path} ${queryParams.lastId}` : path);
    if (queryParams.lastId && replayFailures.length) throw replayFailures.shift();
    return [{ id: 'newest' }];
  };
  const copy =
    localCopy && ({ getUnsentUpdates: async () => new Map(), renew: async () => {}, ...localCopy } as LocalCopy);
  new SyncService(CONTEXTS, { get } as never, { bus, localCopy: copy });
  const receive = async (records: unknown, url = 'ws://main?token') => {
    const data = typeof records === 'string' ? records : JSON.stringify(records);
    bus.trig(WebsocketEvents.onMessage, { data, target: { url } }, { id: 'me', type: 'user' });
    await tick();
  };
  const open = async () => {
    bus.trig(WebsocketEvents.onSocketOpen, { target: { url: 'ws://main?token' } }, { id: 'me', type: 'user' });
    await tick();
  };
  return { bus, heard, asked, receive, open };
}

const event = (eventType: string, objectType: string, changes: Record<string, string> = {}, more: object = {}) => ({
  id: 'e1',
  eventType,
  objectType,
  objectId: 'x',
  createDate: 5,
  initiator: 'she',
  ancestry: '/p:PROJECT',
  changes: Object.entries(changes).map(([field, value]) => ({ field, value })),
  ...more,
});

test.each<[string, object, unknown[]]>([
  [
    'texts stay as they were typed, everything else is read',
    event('UPDATE', 'task', { title: '1.10', position: '2', other: 'plain', dueDate: 'null' }),
    ['task-updated', { id: 'x', type: 'task', title: '1.10', position: 2, other: 'plain', dueDate: null }, 'e1'],
  ],
  ...(
    [
      ['true', 'true'],
      ['[2]', '[2]'],
      ['null', null],
    ] as const
  ).map(([sent, title]): [string, object, unknown[]] => [
    `a title sent as ${sent}`,
    event('UPDATE', 'task', { title: sent }),
    ['task-updated', { id: 'x', type: 'task', title }, 'e1'],
  ]),
  [
    'a new item has its author and place',
    event('CREATE', 'comment', { text: 'Готово' }),
    [
      'comment-updated',
      { id: 'x', type: 'comment', createdDate: 5, owner: 'she', ancestry: '/p:PROJECT', text: 'Готово' },
    ],
  ],
  [
    'a task that is reopened and pinned',
    event('UPDATE', 'task', { state: 'opened', points: '[1]' }),
    [
      'task-updated',
      { id: 'x', type: 'task', state: 'opened', points: [1], isReopened: true, ancestry: '/p:PROJECT' },
      'e1',
    ],
  ],
  [
    'an assignment, told as of a permission',
    event('ASSIGNMENT', 'permission', { roleId: 'r', addedUserIds: '["u"]' }),
    [
      'assignment-updated',
      { id: 'r/p:PROJECT', type: 'assignment', roleId: 'r', addedUserIds: ['u'], path: '/p:PROJECT' },
    ],
  ],
])('%s', async (_, record, expected) => {
  const { heard, receive } = start();
  await receive([record]);
  expect(heard).toEqual([expected]);
});

test('a removal is told as a map, and to the types at any depth below', async () => {
  const { heard, receive } = start();
  await receive([event('ARCHIVE', 'project')]);
  expect(heard).toEqual([
    ['project-removed', { x: true }],
    [SyncServiceEvents.parentWasRemoved, expect.arrayContaining(['task', 'comment'])],
  ]);
});

test.each([
  [['ARCHIVE'], 1],
  [['ARCHIVE', 'RESTORE'], 0],
  [['RESTORE', 'ARCHIVE'], 1],
  [['ARCHIVE', 'RESTORE', 'ARCHIVE'], 1],
])('after %j in one message, what belongs to a task is dropped %i times', async (eventTypes, times) => {
  const { heard, receive } = start();
  await receive(eventTypes.map((eventType) => event(eventType, 'task')));
  expect(heard.filter(([name]) => name === 'task-removed')).toHaveLength(times);
});

test('one bad event, or one failing listener, takes no other event along', async () => {
  const { bus, heard, receive } = start();
  bus.on(updated('comment'), () => {
    throw new Error('screen');
  });
  await receive('no JSON');
  await receive([null, event('UPDATE', 'comment'), event('LOGIN', 'comment'), event('UPDATE', 'project')]);
  expect(heard.map(([name]) => name)).toEqual(['comment-updated', 'project-updated']);
});

test('messages reach the local copy in order, those that had to wait for it together, and each before the screens', async () => {
  const steps: string[] = [];
  const delays = [20, 0];
  const { bus, receive } = start({
    async write(events, isReplay) {
      await new Promise((resolve) => setTimeout(resolve, delays.shift()));
      steps.push(`written ${events.map(({ id }) => id).join()} ${isReplay}`);
    },
  });
  bus.on(updated('project'), (_project: unknown) => void steps.push('shown'));
  for (const id of ['1', '2', '3']) await receive([event('UPDATE', 'project', {}, { id })]);
  await tick(100);
  expect(steps).toEqual(['written 1 false', 'shown', 'written 2,3 false', 'shown', 'shown']);
});

test('what was missed is asked for from the last event that came', async () => {
  const { bus, asked, heard, receive, open } = start();
  await open();
  await receive([event('UPDATE', 'project', {}, { id: '9' }), event('UPDATE', 'project', {}, { id: '3' })]);
  await receive([event('UPDATE', 'project', {}, { id: '4' })], 'ws://other?token');
  await tick(5000);
  await open();
  bus.trig(PurgeCacheEvents.onBeforePurge);
  await tick();
  await open();
  expect(asked).toEqual([
    '/event',
    '/event/synchronization newest',
    '/event/synchronization 3',
    '/event',
    '/event/synchronization newest',
  ]);
  expect(heard).toHaveLength(2);
});

test.each([
  ['a lost connection', { code: 1000 }, ['1', '1', '3']],
  ['an error of the server', { status: 502 }, ['1', '1', '3']],
  ['a pause that a proxy asks for', { status: 429 }, ['1', '1', '3']],
  ['a load balancer without a server', { status: 404, data: '404 page not found' }, ['1', '1', '3']],
  ['a refusal, which would only be repeated', { status: 404 }, ['1', '3']],
])('the request for missed events after %s', async (_, failure, lastIds) => {
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  const { asked, receive, open } = start(undefined, [failure]);
  const arrive = (...ids: string[]) => receive(ids.map((id) => event('UPDATE', 'project', {}, { id })));
  await arrive('1');
  await open();
  await arrive('2');
  await tick(60_000);
  await arrive('2', '3');
  await open();
  expect(asked).toEqual(lastIds.map((id) => `/event/synchronization ${id}`));
});

test('when the server has forgotten what a phone has missed, the copy and the older store are read anew', async () => {
  const [renew, reload] = [vi.fn(async () => {}), vi.fn()];
  const { bus, receive, open } = start({ write: async () => {}, renew }, [{ status: 404 }]);
  bus.on(SyncServiceEvents.historyLost, reload);
  await receive([event('UPDATE', 'project', {}, { id: '1' })]);
  renew.mockClear();
  await open();
  expect([renew.mock.calls.length, reload.mock.calls.length]).toEqual([1, 1]);
});

test('a message that the local copy could not take is asked for again, whatever has followed it', async () => {
  const write = vi.fn().mockResolvedValueOnce(undefined).mockRejectedValueOnce(new Error('full'));
  const { asked, receive, open } = start({ write });
  for (const id of ['1', '2', '3']) await receive([event('UPDATE', 'project', {}, { id })]);
  await open();
  expect(asked).toEqual(['/event/synchronization 1']);
});

test('what the local copy takes late is heard again: a screen may have read the copy before', async () => {
  const write = vi.fn().mockResolvedValueOnce(undefined).mockRejectedValueOnce(new Error('full'));
  const { heard, receive, open } = start({ write });
  for (const id of ['1', '2', '3']) await receive([event('UPDATE', 'task', {}, { id })]);
  await open();
  await receive(['2', '3'].map((id) => event('UPDATE', 'task', {}, { id })));
  expect(heard.map(([, , id]) => id)).toEqual(['1', '2', '3', '2', '3']);
});

test('if the local copy could not take the first event of all, it is read anew', async () => {
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  const renew = vi.fn(async () => {});
  const { receive } = start({ write: () => Promise.reject(new Error('full')), renew });
  await receive([event('UPDATE', 'project', {}, { id: '1' })]);
  await tick(60_000);
  expect(renew).toHaveBeenCalledOnce();
});

test.each([
  ['a newer event comes before the replay', '2/1 2', '2 1 2', '2'],
  ['two events that have just happened come first', '3 4/1 2 3 4', '3 4 1 2 3 4', '4'],
  ['a newer event overtakes a replay that lacks it', '3/1 2/1 2 3', '3 1 2 1 2 3', '3'],
  ['the replay is lost with its socket', '3 4', '3 4', '0'],
  ['so it is after an event that came twice', '3/3', '3', '0'],
  ['a newer event follows the replay', '1 2/3', '1 2 3', '3', 5000],
])('after a gap, %s: the newest value is heard last', async (_, messages, heardIds, nextFrom, waitMs = 0) => {
  const { asked, heard, receive, open } = start({ write: async () => {} });
  await receive([event('UPDATE', 'task', {}, { id: '0' })]);
  await open();
  for (const ids of messages.split('/')) {
    await receive(ids.split(' ').map((id) => event('UPDATE', 'task', {}, { id })));
  }
  await tick(waitMs);
  await open();
  expect(heard.map(([, , id]) => id).join(' ')).toBe(`0 ${heardIds}`);
  expect(asked).toEqual(['0', nextFrom].map((id) => `/event/synchronization ${id}`));
});

test.each([WebsocketEvents.onSocketClose, OnlineCheckEvents.offline])(
  'a browser, too, asks once more for what it has missed if its socket closes before that has come: %s',
  async (closing) => {
    const { bus, asked, receive, open } = start();
    const arrive = (id: string) => receive([event('UPDATE', 'task', {}, { id })]);
    await arrive('last');
    await open();
    await arrive('newer');
    const socket = { target: { url: 'ws://main' } };
    bus.trig(closing as typeof WebsocketEvents.onSocketClose, socket, { id: 'me', type: 'user' });
    await tick(60_000);
    await open();
    expect(asked).toEqual(['/event/synchronization last', '/event/synchronization last']);
  },
);

test('messages that still wait at a logout reach neither the copy nor the screens', async () => {
  const write = vi.fn(() => new Promise<void>((resolve) => setTimeout(resolve, 10)));
  const { bus, heard, receive } = start({ write, reset: async () => {} });
  for (const id of ['1', '2']) await receive([event('UPDATE', 'project', {}, { id })]);
  bus.trig(PurgeCacheEvents.onBeforePurge);
  await tick(100);
  expect([write.mock.calls.length, heard]).toEqual([1, []]);
});

test('after hours offline the page stays free. A logout drops the rest, and the phone asks for all of it again', async () => {
  let now = 0;
  vi.spyOn(performance, 'now').mockImplementation(() => (now += 10));
  let stored: { id: string; timestamp: number } | null = { id: '0', timestamp: 0 };
  const lastEvent = { read: () => stored, save: (next: typeof stored) => void (stored = next), clear() {} };
  const localCopy = { renew: async () => {}, write: async () => {}, getUnsentUpdates: async () => new Map() };
  const bus = new EventBus('hours');
  const asked: unknown[] = [];
  const get = async (_: string, { queryParams }: { queryParams: object }) => void asked.push(queryParams);
  new SyncService(CONTEXTS, { get } as never, {
    bus,
    lastEvent,
    localCopy: localCopy as Partial<LocalCopy> as LocalCopy,
  });
  const raise = (name: 'onMessage' | 'onSocketOpen', ids: string[] = []) => {
    const data = JSON.stringify(ids.map((id) => event('UPDATE', 'task', {}, { id })));
    bus.trig(WebsocketEvents[name], { data, target: { url: 'ws://main' } }, { id: 'me', type: 'user' });
  };
  const heard: unknown[] = [];
  const storedThen: unknown[] = [];
  bus.on(updated('task'), (_: unknown, id: unknown) => {
    heard.push(id);
    storedThen.push(stored?.id);
    if (id === '1') raise('onSocketOpen');
    if (id === '5') bus.trig(CalverinEvents.onLogout);
  });

  raise('onMessage', ['1', '2', '3']);
  raise('onMessage', ['4']);
  await expect.poll(() => stored?.id).toBe('4');
  await tick(5000);
  raise('onSocketOpen');
  raise('onMessage', ['5', '6', '7']);
  await expect.poll(() => heard).toContain('5');
  await tick(5000);
  raise('onSocketOpen');
  expect([heard, storedThen]).toEqual([
    ['1', '2', '3', '4', '5'],
    ['0', '0', '0', '0', '4'],
  ]);
  expect(asked).toMatchObject([{ lastId: '4' }, { lastId: '4' }, { lastId: '4' }]);
});

test('changes made here while offline are announced under their own names', () => {
  const { bus, heard } = start();
  bus.trig(DatabaseEvents.dbLocalUpdated, { context: 'task', data: { id: 'x', title: 'New' } });
  bus.trig(DatabaseEvents.dbLocalDeleted, { context: 'comment', data: ['x', 'y'] });
  expect(heard).toEqual([
    ['task-updated', { id: 'x', title: 'New' }],
    ['comment-removed', { x: true, y: true }],
  ]);
});

test('a phone whose user has changed nothing yet asks at its next start for the forms of others', async () => {
  vi.spyOn(platform, 'isNative', 'get').mockReturnValue(true);
  AppConfig.server = { ...AppConfig.server, additionalServiceUrl: 'https://forms' };
  let stored: { id: string; timestamp: number } | null = null;
  const lastEvent = { read: () => stored, save: (value: typeof stored) => void (stored = value), clear() {} };
  let newest = 'e7';
  const askedFrom: unknown[] = [];
  const get = async (path: string, { queryParams }: { queryParams: Record<string, string> }) => {
    if (path.endsWith('/synchronization')) askedFrom.push(queryParams.lastId);
    if (queryParams.initiator) return [];
    return [{ id: queryParams.sort === 'createDate:cba' ? newest : 'oldest' }];
  };
  const run = () => {
    const bus = new EventBus('forms');
    new PlatformSyncService([], { get } as never, { bus, lastEvent }).start();
    return bus;
  };
  run();
  await tick();
  newest = 'e9';
  run().trig(WebsocketEvents.onSocketOpen, { target: { url: 'ws://other' } }, { id: 'me', type: 'user' });
  await tick();
  expect(askedFrom).toEqual(['e7']);
});

test('a phone that was away for weeks reads the forms anew, although its user has changed none since', async () => {
  vi.spyOn(platform, 'isNative', 'get').mockReturnValue(true);
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  AppConfig.server = { ...AppConfig.server, additionalServiceUrl: 'https://forms' };
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  const save = vi.fn();
  const failures = [{ status: 404 }, { status: 502 }];
  const get = async (path: string, { queryParams }: { queryParams: Record<string, string> }) => {
    if (failures.length) throw failures.shift();
    if (!path.endsWith('/synchronization')) return [{ id: queryParams.initiator ? 'own' : 'newest' }];
    if (queryParams.lastId !== 'newest') throw { status: 404 };
    return [];
  };
  let endNote = () => {};
  const localCopy: Partial<LocalCopy> = { renew: vi.fn(() => new Promise<void>((resolve) => (endNote = resolve))) };
  const bus = new EventBus('forms');
  const lastEvent = { read: () => ({ id: 'forgotten', timestamp: 0 }), save, clear() {} };
  new PlatformSyncService([], { get } as never, { bus, lastEvent, localCopy: localCopy as LocalCopy });
  bus.trig(WebsocketEvents.onSocketOpen, { target: { url: 'ws://other' } }, { id: 'me', type: 'user' });
  await tick(5000);
  expect(localCopy.renew).toHaveBeenCalledOnce();
  // A phone that is killed now has not noted yet that its copy is outdated, and must find that out again.
  const newest = expect.objectContaining({ id: 'newest' }) as object;
  expect(save).not.toHaveBeenCalledWith(newest);
  endNote();
  await tick();
  expect(save).toHaveBeenLastCalledWith(newest);
});

test('an app that is ended before it has asked for what a new right opens hears of the right again', async () => {
  let stored = { id: '0', timestamp: 0 };
  const lastEvent = { read: () => stored, save: (next: typeof stored) => void (stored = next), clear() {} };
  const localCopy = { write: async () => {}, getUnsentUpdates: async () => new Map() };
  const bus = new EventBus('rights');
  new SyncService(CONTEXTS, {} as never, { bus, lastEvent, localCopy: localCopy as Partial<LocalCopy> as LocalCopy });
  let storedAtLoad = '';
  bus.on(updated('permission'), () => void setTimeout(() => (storedAtLoad = stored.id), 100));
  const data = JSON.stringify([event('CREATE', 'permission', {}, { id: '1' })]);
  bus.trig(WebsocketEvents.onMessage, { data, target: { url: 'ws://main' } }, { id: 'me', type: 'user' });
  await tick(1000);
  expect([storedAtLoad, stored.id]).toEqual(['0', '1']);
});

test('a phone without room for the last event reads everything anew once, not after each event', async () => {
  const renew = vi.fn();
  const localCopy = { renew, write: async () => {}, getUnsentUpdates: async () => new Map() };
  const bus = new EventBus('no-room');
  const lastEvent = { read: () => null, save() {}, clear() {} };
  new SyncService(CONTEXTS, {} as never, { bus, lastEvent, localCopy: localCopy as Partial<LocalCopy> as LocalCopy });
  for (const id of ['1', '2', '3']) {
    const data = JSON.stringify([event('UPDATE', 'task', {}, { id })]);
    bus.trig(WebsocketEvents.onMessage, { data, target: { url: 'ws://main' } }, { id: 'me', type: 'user' });
    await tick();
  }
  expect(renew).toHaveBeenCalledOnce();
});

test('events that wait for the copy do not pass for the replay of what was missed', async () => {
  const delays = [0, 20_000];
  const write = () => new Promise<void>((resolve) => setTimeout(resolve, delays.shift()));
  const { asked, receive, open } = start({ write });
  for (const id of ['0', '1']) await receive([event('UPDATE', 'task', {}, { id })]).then(() => tick(1));
  await open();
  await receive([event('UPDATE', 'task', {}, { id: '3' })]);
  await tick(21_000);
  await open();
  expect(asked.at(-1)).toBe('/event/synchronization 0');
});
