import { expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { PresencePingClass } from './PresencePing';

test('tells every minute, from login to logout, while the server can be reached, and once when a socket no longer opens', () => {
  vi.useFakeTimers();
  const bus = new EventBus('presence-ping-test');
  const send = vi.fn(() => Promise.reject(new Error('refused')));
  let isOnline = true;
  new PresencePingClass(bus, send, () => isOnline, { isLoggedIn: () => true }).install();
  const pingsIn = (minutes: number) => {
    send.mockClear();
    vi.advanceTimersByTime(minutes * 60_000);
    return send.mock.calls.length;
  };

  const pings = [pingsIn(2)];
  bus.trig(CalverinEvents.onLogin, {}).trig(CalverinEvents.onLogin, {});
  pings.push(pingsIn(3));
  isOnline = false;
  pings.push(pingsIn(2));
  isOnline = true;
  pings.push(pingsIn(1));
  const socket = [{ target: { url: '' } }, { id: '', type: '' }] as const;
  bus.trig(WebsocketEvents.onSocketOpen, ...socket);
  send.mockClear();
  // The token may have run out.
  for (let attempt = 0; attempt < 5; attempt++) bus.trig(WebsocketEvents.onSocketError, ...socket);
  pings.push(send.mock.calls.length);
  bus.trig(CalverinEvents.onLogout);
  pings.push(pingsIn(2));
  expect(pings).toEqual([0, 3, 0, 1, 1, 0]);
  vi.useRealTimers();
});
