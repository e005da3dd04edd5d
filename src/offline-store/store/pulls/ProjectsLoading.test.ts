import { expect, onTestFinished, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { AppConfig } from '~/kernel/config/AppConfig';
import { Typing } from '~/kernel/dom/Typing';
import { notify } from '~/kernel/ports/notify';
import { localStore } from '~/kernel/storage/localStore';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { SyncServiceEvents } from '~/vocabulary/events/SyncServiceEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import type { ServerEvent } from '~/data/sync/ServerEvent';
import { BaseCollectionStorage } from '../../collections/BaseCollectionStorage';
import { StoreDetectorClass } from '../../storage/StoreDetector';
import type { LoadedData } from './LoadedData';
import { ProjectsLoadingClass } from './ProjectsLoading';

const COUNT = 1200;

const dataOf = (user: string): LoadedData => ({
  lists: { tasks: Array.from({ length: COUNT }, (_, index) => ({ id: `${user}${index}` })) },
  notProcessedCommands: [],
  lastCommandId: 'last',
});

function open(isLoggedIn = true, restored?: string) {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const bus = new EventBus('load-test');
  const reads: { resolve(data: LoadedData): void; reject(failure: unknown): void }[] = [];
  const session = { isLoggedIn, covers: 0, isSilent: false };
  const tasks = new BaseCollectionStorage('load-test');
  const detector = new StoreDetectorClass(localStore, () => true);
  onTestFinished(() => detector.removeUserCmdId());
  const loading = new ProjectsLoadingClass({
    bus,
    user: { getUserId: () => 'user', isLoggedIn: () => session.isLoggedIn },
    read: () => new Promise((resolve, reject) => reads.push({ resolve, reject })),
    readCommandLog: async () => ({ commands: [{ id: 'later' } as ServerEvent], lastCommandId: 'later' }),
    setLastCmdId: (_, id) => detector.setUserCmdId(id),
    restore: async () => restored,
    detector,
    isAppStarted: () => true,
    isOnline: () => true,
    isSilent: () => session.isSilent,
    cover() {
      session.covers++;
      return () => session.covers--;
    },
  });
  loading.addChunkProcessor('tasks', (records, isFirst) =>
    isFirst ? tasks.setNewList(records) : tasks.addToNewList(records),
  );
  loading.addCollectionClearCallback(() => tasks.clear());
  const told: string[] = [];
  bus.on(ProjectsLoadEvents._onLoaded, () => void told.push(`loaded ${tasks.length}`));
  bus.on(ProjectsLoadEvents._onLoadError, (message) => {
    if (message) told.push(message);
  });
  const release = vi.fn();
  loading.install(() => release);
  const nthRead = (index: number) => vi.waitUntil(() => reads[index]);
  return { bus, nthRead, session, tasks, loading, detector, told, release };
}

test('the load ends, and the app starts, when the data is there, whatever a waiter does', async () => {
  const { nthRead, session, tasks, loading, told, release } = open();
  const waiter = vi.fn();
  loading.addUpdateListener(() => void told.push(`filled ${tasks.length}`));
  loading.waitProjectsLoad(() => {
    throw new Error('a faulty page');
  });
  loading.waitProjectsLoad(waiter);
  const read = await nthRead(0);
  expect([release.mock.calls.length, session.covers, told]).toEqual([0, 1, []]);
  read.resolve(dataOf('a'));
  await vi.waitFor(() => expect(told).toEqual([`filled ${COUNT}`, `loaded ${COUNT}`]));
  expect([release.mock.calls.length, session.covers, waiter.mock.calls]).toEqual([1, 0, [[false]]]);
});

test('the app starts without the data of a server that does not answer, and gets them later', async () => {
  const { bus, nthRead, session, told, release } = open();
  const read = await nthRead(0);
  const starts = [false, true].map((isSilent) => {
    session.isSilent = isSilent;
    bus.trig(OnlineCheckEvents.checked);
    return release.mock.calls.length;
  });
  read.resolve(dataOf('a'));
  await vi.waitFor(() => expect(told).toEqual([`loaded ${COUNT}`]));
  expect([starts, release.mock.calls.length]).toEqual([[0, 1], 1]);
});

test('what happens between the load and the opening of the socket is read from the log', async () => {
  const { bus, nthRead, loading, detector } = open();
  const applied: unknown[] = [];
  loading.bindCommands({ hold: () => applied.push('hold'), process: async (commands) => void applied.push(commands) });
  (await nthRead(0)).resolve(dataOf('a'));
  await vi.waitFor(() => expect(detector.getUserCmdId()).toBe('last'));
  expect(applied).toEqual([[]]);
  const socket = { target: { url: `${AppConfig.server.wsStream}?type=user` } };
  bus.trig(WebsocketEvents.onSocketOpen, socket, { id: 'user', type: 'user' });
  await vi.waitFor(() => expect(detector.getUserCmdId()).toBe('later'));
  expect(applied).toEqual([[], 'hold', [{ id: 'later' }]]);
  // The socket has told of what happens during a later load.
  loading.startLoad();
  (await nthRead(1)).resolve(dataOf('b'));
  await vi.waitFor(() => expect(loading.isLoaded()).toBe(true));
  expect(applied.slice(3)).toEqual([[]]);
  // The next session has a socket of its own.
  bus.trig(CalverinEvents.onLogout).trig(CalverinEvents.onLogin, {});
  (await nthRead(2)).resolve(dataOf('c'));
  await vi.waitFor(() => expect(loading.isLoaded()).toBe(true));
  expect(applied.slice(4)).toEqual([[]]);
  bus.trig(WebsocketEvents.onSocketOpen, socket, { id: 'user', type: 'user' });
  await vi.waitFor(() => expect(applied.slice(5)).toEqual(['hold', [{ id: 'later' }]]));
});

test('for development, the data counts as loaded without being asked for', () => {
  onTestFinished(() => void (AppConfig.dev.emulateLoadProjects = false));
  AppConfig.dev.emulateLoadProjects = true;
  const { loading, told, release } = open();
  expect([loading.isLoaded(), told, release.mock.calls.length]).toEqual([true, ['loaded 0'], 1]);
});

test.each<[string, (bus: EventBus) => unknown]>([
  ['when the connection is back', (bus) => bus.trig(OnlineCheckEvents.online)],
  ['a while after an error of the server', () => vi.advanceTimersByTimeAsync(60_000)],
])('a failed load lets the app start, tells each waiter once, and is made up for %s', async (_, pass) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { bus, nthRead, loading, told, release } = open();
  const waiter = vi.fn();
  loading.waitProjectsLoad(waiter);
  (await nthRead(0)).reject({ error: true });
  await vi.waitFor(() => expect(told).toEqual(['cache.quLoadError']));
  await pass(bus);
  (await nthRead(1)).resolve(dataOf('a'));
  await vi.waitFor(() => expect(told[1]).toBe(`loaded ${COUNT}`));
  expect([release.mock.calls.length, waiter.mock.calls]).toEqual([1, [[true]]]);
});

test('a failed load is repeated without a word: the user may have gone to another page', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { nthRead, session, loading, told } = open();
  for (const index of [0, 1]) {
    (await nthRead(index)).reject({ error: true });
    await vi.waitUntil(() => loading.hasFailed());
    await vi.advanceTimersByTimeAsync(60_000);
  }
  await nthRead(2);
  expect([told, session.covers]).toEqual([['cache.quLoadError'], 0]);
});

test('nothing of a former user stays or arrives late', async () => {
  const { bus, nthRead, session, tasks, told } = open();
  const logOut = () => {
    session.isLoggedIn = false;
    bus
      .trig(PurgeCacheEvents.onBeforePurge)
      .trig(PurgeCacheEvents.onPurged, { error: false, code: 0 })
      .trig(CalverinEvents.onLogout);
  };
  const late = await nthRead(0);
  logOut();
  late.resolve(dataOf('late'));
  session.isLoggedIn = true;
  bus.trig(CalverinEvents.onLogin, {});
  (await nthRead(1)).resolve(dataOf('b'));
  await vi.waitFor(() => expect(told).toHaveLength(1));
  expect([tasks.length, tasks.has('b0'), tasks.has('late0')]).toEqual([COUNT, true, false]);
  logOut();
  expect(tasks.length).toBe(0);
});

test('a purge has everything loaded again, and who waits goes on waiting', async () => {
  const { bus, nthRead, loading, told } = open();
  const waiter = vi.fn();
  loading.waitProjectsLoad(waiter);
  const old = await nthRead(0);
  bus.trig(PurgeCacheEvents.pleaseDropCollection);
  old.resolve(dataOf('old'));
  (await nthRead(1)).resolve(dataOf('new'));
  await vi.waitFor(() => expect(told).toHaveLength(1));
  expect(waiter.mock.calls).toEqual([[false]]);
});

test('the lists and what is stored of them outlast a reload that fails, which is repeated when the server is back', async () => {
  const { bus, nthRead, session, tasks, loading, detector, told } = open();
  const notices: string[] = [];
  onTestFinished(notify.fill((_, key) => void notices.push(key)));
  (await nthRead(0)).resolve(dataOf('old'));
  await vi.waitFor(() => expect(detector.getUserCmdId()).toBe('last'));
  bus.trig(PurgeCacheEvents.pleaseDropCollection);
  const waiter = vi.fn();
  loading.waitProjectsLoad(waiter);
  const reload = await nthRead(1);
  expect([tasks.has('old0'), detector.getUserCmdId(), session.covers]).toEqual([true, 'last', 1]);
  reload.reject({ error: true });
  await vi.waitFor(() => expect(notices).toEqual(['cache.quLoadError']));
  expect([loading.isLoaded(), waiter.mock.calls, session.covers]).toEqual([true, [[false]], 0]);
  expect([tasks.length, detector.getUserCmdId(), told]).toEqual([COUNT, 'last', [`loaded ${COUNT}`]]);

  bus.trig(OnlineCheckEvents.online);
  (await nthRead(2)).resolve({ ...dataOf('new'), lastCommandId: 'newest' });
  await vi.waitFor(() => expect(detector.getUserCmdId()).toBe('newest'));
  expect([tasks.length, tasks.has('new0')]).toEqual([COUNT, true]);
});

test('after a reload that the server refuses, the lists catch up a while later, without covering the screen', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { nthRead, session, loading, detector } = open();
  const applied: unknown[] = [];
  loading.bindCommands({ hold: () => applied.push('hold'), process: async (commands) => void applied.push(commands) });
  (await nthRead(0)).resolve(dataOf('old'));
  await vi.waitFor(() => expect(detector.getUserCmdId()).toBe('last'));
  loading.startLoad();
  (await nthRead(1)).reject({ error: true });
  await vi.waitFor(() => expect(applied).toEqual([[], []]));
  await vi.advanceTimersByTimeAsync(60_000);
  await vi.waitFor(() => expect(applied.slice(2)).toEqual(['hold', [{ id: 'later' }]]));
  expect(session.covers).toBe(0);
});

test('a reload that the user has not asked for waits while he types, and a stop of the app does not cancel it', async () => {
  Typing.install();
  const field = document.body.appendChild(document.createElement('input'));
  onTestFinished(() => field.remove());
  field.focus();
  const stopped = open(true, '7');
  await vi.waitUntil(() => stopped.loading.isLoaded());
  stopped.bus.trig(SyncServiceEvents.historyLost);
  const { nthRead, session, loading } = open(true, '7');
  await vi.waitUntil(() => loading.isLoaded());
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect([stopped.session.covers, session.covers]).toEqual([0, 0]);
  field.blur();
  (await nthRead(0)).resolve(dataOf('new'));
});

test.each<[string, (bus: EventBus) => unknown]>([
  ['without a connection as soon as there is one', (bus) => bus.trig(OnlineCheckEvents.online)],
  ['after a refusal by the server a while later', () => vi.advanceTimersByTimeAsync(60_000)],
])('after a start from stored lists the commands since then are applied, %s', async (_, pass) => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const bus = new EventBus('restore-test');
  const trace: unknown[] = [];
  const answers = [
    Promise.reject(new Error('offline')),
    Promise.resolve({ commands: [{ id: '8' }], lastCommandId: '8' }),
  ];
  const loading = new ProjectsLoadingClass({
    bus,
    user: { getUserId: () => 'me', isLoggedIn: () => true },
    restore: async () => '7',
    readCommandLog: async (_, after) => {
      trace.push(`read after ${after}`);
      return (await answers.shift()) as never;
    },
    setLastCmdId: (_, id) => void trace.push(`up to ${id}`),
    isOnline: () => true,
  });
  loading.bindCommands({
    hold: () => trace.push('hold'),
    process: async (commands) => void trace.push(commands.map(({ id }) => id)),
  });
  loading.install(() => () => {});
  await vi.waitFor(() => expect(trace).toEqual(['hold', 'read after 7', []]));
  expect(loading.isLoaded()).toBe(true);
  await pass(bus);
  await vi.waitFor(() => expect(trace.slice(3)).toEqual(['hold', 'read after 7', ['8'], 'up to 8']));
  bus.trig(OnlineCheckEvents.online);
  expect(trace).toHaveLength(7);
});
