import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppConfig } from '~/kernel/config/AppConfig';
import { notify } from '~/kernel/ports/notify';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { PlanEditorEvents } from '~/vocabulary/events/plans/PlanEditorEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { StreamEvents } from '~/vocabulary/events/StreamEvents';
import { CommandStorage } from './CommandStorage';
import { fakeWorld } from './fakeWorld.testing';
import { StreamClass } from './Stream';

const formerServer = AppConfig.server;
let notices: string[] = [];
let restoreNotify: () => void;
let token: string;

beforeEach(() => {
  token = 'old';
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(RequestUtils, 'getHeaders').mockImplementation(() => ({ 'x-auth-token': token }));
  AppConfig.server = { ...formerServer, restStream: '/commands', wsStream: '/ws', additionalWsStream: '' };
  notices = [];
  restoreNotify = notify.fill((_variant, text) => void notices.push(text));
});
afterEach(() => {
  AppConfig.server = formerServer;
  restoreNotify();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

function start() {
  const fake = fakeWorld();
  const stream = new StreamClass(fake.world);
  stream.setUpTransports();
  stream.begin();
  const events: string[] = [];
  fake.bus.on(StreamEvents.onCmdPublishDone, ({ entryId }) => void events.push(`done ${entryId}`));
  fake.bus.on(StreamEvents.onCmdPublishFail, () => void events.push('fail'));
  const send = (entryId: string) => stream.send({ type: 'user', data: { entryId } }, entryId);
  const sent = () => fake.posts.map(({ data }) => (data.data as unknown as { entryId: string }).entryId);
  return { ...fake, stream, events, send, sent };
}

test('commands leave in order, one at a time, with the token of the moment', () => {
  const { go, send, sent, posts, stream, events } = start();
  send('a');
  send('b');
  expect(posts).toEqual([]);
  token = 'new';
  go('online');
  expect([sent(), posts[0]!.headers]).toEqual([['a'], { 'x-auth-token': 'new' }]);
  stream.setUpTransports();
  send('c');
  expect(sent()).toEqual(['a']);
  posts[0]!.resolve({});
  expect([sent(), events]).toEqual([['a', 'b'], ['done a']]);
});

test.each([
  ['no answer, though the connection stands', { clientCode: 0 }, 60_000, []],
  ['trouble of the server', { clientCode: 500 }, 300_000, []],
  ['a refusal that may pass', { clientCode: 200, code: 169 }, 60_000, []],
  ['a refusal for good, which the user is told', { clientCode: 200, code: 154, message: 'Gone' }, 0, ['Gone']],
  ['a command that the server has already', { clientCode: 200, code: 192, message: 'Duplicate' }, 0, []],
])('after %s', (_, result, waitMs, told) => {
  const { go, send, sent, posts, events } = start();
  go('online');
  send('a');
  send('b');
  posts[0]!.reject({ error: true, ...result });
  expect(notices).toEqual(told);
  if (waitMs) {
    vi.advanceTimersByTime(waitMs - 1);
    expect(sent()).toEqual(['a']);
    vi.advanceTimersByTime(1);
    expect([sent(), events]).toEqual([['a', 'a'], ['fail']]);
  } else {
    expect([sent(), events]).toEqual([
      ['a', 'b'],
      ['done a', 'fail'],
    ]);
  }
});

test('stored commands go in front of new ones, and a purge forgets all', () => {
  const { go, send, sent, posts, bus, stream } = start();
  send('new');
  const [item] = stream.getQueue();
  const old = { ...item!, id: 'old', data: { ...item!.data, data: { entryId: 'old' } } };
  stream.restore([old, item!]);
  go('online');
  expect([sent(), stream.getQueue().length]).toEqual([['old'], 2]);
  posts[0]!.reject({ clientCode: 500 });
  bus.trig(PurgeCacheEvents.onBeforePurge);
  vi.advanceTimersByTime(1_000_000);
  expect([sent(), stream.getQueue()]).toEqual([['old'], []]);
});

test('a browser asks before it closes a page whose commands still wait', () => {
  const { go, send, posts, stream } = start();
  stream.install();
  const canLeave = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  expect(canLeave()).toBe(true);
  send('a');
  expect(canLeave()).toBe(false);
  go('online');
  posts[0]!.resolve({});
  expect(canLeave()).toBe(true);
});

test('unsent commands are shown to the collections again when a plan is loaded, entry by entry', () => {
  const { send, bus, stream } = start();
  const echoed: unknown[] = [];
  stream.bindProcessOfflineCmds((entryId, commands) => void echoed.push([entryId, commands.length]));
  ['a', 'b', 'a'].forEach(send);
  bus.trig(PlanEditorEvents.onPlanStartLoading, 'plan');
  expect(echoed).toEqual([
    ['a', 2],
    ['b', 1],
  ]);
});

test.each([
  ['that is left closes its sockets', false, 1],
  ['that comes back by the back button listens again', true, 2],
])('a page %s', (_, persisted, opened) => {
  const { go, stream, sockets } = start();
  go('online');
  stream.startReceive();
  stream.subscribe('user', 'user');
  dispatchEvent(new PageTransitionEvent('pagehide', { persisted }));
  sockets[0]!.onclose?.({});
  vi.advanceTimersByTime(10_000);
  expect([sockets[0]!.isClosed, sockets.length]).toEqual([true, opened]);
});

test('an address that a configuration brings during a session is listened to as well', () => {
  const { go, stream, sockets } = start();
  go('online');
  stream.startReceive();
  stream.subscribe('user', 'user');
  AppConfig.server.additionalWsStream = '/more';
  stream.setUpTransports();
  const [first, second] = sockets.map(({ url }) => url);
  expect([first, second]).toEqual([expect.stringMatching(/^\/ws\?/), first!.replace('/ws', '/more')]);
});

test.each<[string, unknown, string[] | undefined]>([
  ['a single command', { id: '2' }, ['2']],
  ['a sheet command', { id: '2', streamType: 'SHEET' }, undefined],
  ['a list without its sheet commands', [{ id: '2' }, { id: '3', streamType: 'SHEET' }], ['2']],
  ['a list that begins with the last one received', [{ id: '1' }, { id: '2' }], ['2']],
  ['nothing new', [{ id: '1' }], []],
  ['nothing', null, undefined],
])('polling brings %s', (_, content, expected) => {
  const { world, go, posts } = start();
  const stream = new StreamClass({ ...world, Socket: undefined });
  const received = vi.fn();
  stream.bindOnGet((_id, commands) => void received(commands.map(({ id }) => id)));
  CommandStorage.setLastCmdId('stream-test', '1');
  stream.setUpTransports();
  go('online');
  stream.startReceive();
  stream.subscribe('stream-test', 'user');
  expect(posts.at(-1)!.data.data).toMatchObject({ id: 'stream-test', content: { id: '1' }, command: 'getAll' });
  posts.at(-1)!.resolve({ response: { content } });
  CommandStorage.clearByEntryId('stream-test');
  expect(received.mock.calls).toEqual(expected ? [[expected]] : []);
});
