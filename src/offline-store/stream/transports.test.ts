import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DeviceEvents } from '~/vocabulary/events/DeviceEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { fakeWorld } from './fakeWorld.testing';
import { RestClass } from './RestClass';
import type { Retry } from './TransportClass';
import { WebsocketTransportClass } from './WebsocketTransportClass';

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

test('a socket is opened when data may come, and again whenever it was lost', () => {
  const { world, bus, sockets, go } = fakeWorld();
  const heard: string[] = [];
  for (const [key, name] of Object.entries(WebsocketEvents)) bus.on(name, () => void heard.push(key));
  const transport = new WebsocketTransportClass({ url: 'ws://server/events' }, world);
  transport.subscribe('user', 'user');
  transport.subscribe('user', 'user');
  go('online');
  expect(sockets).toEqual([]);
  transport.startReceive();
  expect(sockets.map(({ url }) => url)).toEqual([
    expect.stringMatching(/^ws:\/\/server\/events\?uniqId=user&accessToken=to\+ken&type=user&appInstanceId=.+&device=/),
  ]);

  sockets[0]!.onmessage({});
  sockets[0]!.onclose({});
  vi.advanceTimersByTime(50 + 4999);
  expect([heard, sockets.length]).toEqual([['onMessage', 'onSocketClose'], 1]);
  vi.advanceTimersByTime(1);
  expect(sockets).toHaveLength(2);

  go('offline');
  vi.advanceTimersByTime(60_000);
  expect([sockets[1]!.isClosed, sockets.length]).toEqual([true, 2]);
  go('online');
  expect(sockets).toHaveLength(3);
  transport.unsubscribe('user', 'user');
  expect(sockets[2]!.isClosed).toBe(true);
});

test('after a phone has slept, its sockets are opened anew: the network may have dropped them without a word', () => {
  const { world, bus, sockets, go } = fakeWorld();
  const closed = vi.fn();
  bus.on(WebsocketEvents.onSocketClose, () => void closed());
  const transport = new WebsocketTransportClass({ url: 'ws://server/events' }, world);
  transport.subscribe('user', 'user');
  go('online');
  transport.startReceive();
  const sleep = (ms: number) => {
    bus.trig(DeviceEvents.pause, new Event('pause'));
    vi.advanceTimersByTime(ms);
    bus.trig(DeviceEvents.resume, new Event('resume'));
    vi.advanceTimersByTime(1);
    return [sockets.length, closed.mock.calls.length];
  };
  // Such as behind the camera.
  expect(sleep(20_000)).toEqual([1, 0]);
  expect(sleep(600_000)).toEqual([2, 1]);
  expect(sockets[0]!.isClosed).toBe(true);
});

test('a message goes over the open socket, an object as JSON', () => {
  const { world, sockets, go } = fakeWorld();
  const transport = new WebsocketTransportClass({ url: 'ws://server/events' }, world);
  const socket = transport.subscribe('user', 'user')!.transport!;
  const send = (message: string | object) => (socket.send(message), vi.advanceTimersByTime(10));
  send('too early');
  go('online');
  transport.startReceive();
  send('text');
  send({ a: 1 });
  expect(sockets[0]!.sent).toEqual(['text', '{"a":1}']);
});

test('subscriptions are polled in turn, later after a failure, at once after a success in sending', () => {
  const { world, posts, go } = fakeWorld();
  const onGetFail = vi.fn((_result: unknown, retry: Retry) => retry(300_000));
  const transport = new RestClass({ onGetFail }, world);
  go('online');
  transport.subscribe('a', 'user');
  transport.subscribe('b', 'user');
  transport.startReceive();
  const asked = () => posts.map(({ data }) => data.data.id);
  for (let turn = 1; turn <= 3; turn++) {
    vi.advanceTimersByTime(4000);
    posts.at(-1)!.resolve({ response: {} });
  }
  expect(asked()).toEqual(['b', 'a', 'b']);

  vi.advanceTimersByTime(4000);
  posts.at(-1)!.reject({ clientCode: 500 });
  vi.advanceTimersByTime(303_999);
  expect(posts).toHaveLength(4);
  transport.send({
    id: '1',
    entryId: '1',
    data: { id: '1', userId: 'x', type: '', data: {} },
    params: { headers: {} },
  });
  posts.at(-1)!.resolve({});
  expect(posts).toHaveLength(6);
});

test('where sockets do not work, polling takes over', () => {
  const { world, sockets, go } = fakeWorld();
  const onFallbackGet = vi.fn();
  const transport = new WebsocketTransportClass(
    { url: 'ws://server', fallbackTransport: RestClass, onFallbackGet },
    world,
  );
  go('online');
  transport.startReceive();
  transport.subscribe('user', 'user');
  transport.runFallbackGet();
  expect(sockets[0]!.isClosed).toBe(true);
  expect(onFallbackGet.mock.calls[0]![0].getEntriesGets()).toMatchObject([{ id: 'user', type: 'user', ready: true }]);
});
