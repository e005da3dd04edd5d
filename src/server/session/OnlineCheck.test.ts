import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { DeviceEvents } from '~/vocabulary/events/DeviceEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { RequestEvents } from '~/vocabulary/events/RequestEvents';
import { OnlineCheckClass } from './OnlineCheck';

let isReachable: boolean;
const ping = vi.fn(async (_timeoutMs: number) => isReachable);

async function start() {
  const bus = new EventBus('online-check-test');
  const check = new OnlineCheckClass(bus, ping);
  const { isOnline } = check;
  const events: unknown[] = [];
  bus.on(OnlineCheckEvents.changed, (state) => void events.push([state === check.CONST_ONLINE, isOnline()]));
  bus.on(OnlineCheckEvents.online, () => void events.push('online'));
  bus.on(OnlineCheckEvents.offline, (isPaused) => void events.push(isPaused ? 'paused' : 'offline'));
  check.install();
  await vi.advanceTimersByTimeAsync(0);
  return { bus, events, isOnline };
}

beforeEach(() => {
  vi.useFakeTimers();
  ping.mockClear();
  isReachable = true;
});
afterEach(() => void vi.useRealTimers());

test('a short gap changes nothing, a server that is gone does, and its return is noticed', async () => {
  const { bus, events } = await start();
  expect(events.splice(0)).toEqual([[true, true], 'online']);

  isReachable = false;
  for (let request = 0; request < 3; request++) {
    bus.trig(RequestEvents.noAnswer);
    await vi.advanceTimersByTimeAsync(100);
  }
  isReachable = true;
  await vi.advanceTimersByTimeAsync(60_000);
  expect([events, ping.mock.calls.length]).toEqual([[], 3]);

  isReachable = false;
  bus.trig(RequestEvents.noAnswer);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(events.splice(0)).toEqual([[false, false], 'offline']);
  isReachable = true;
  await vi.advanceTimersByTimeAsync(5000);
  expect(events).toEqual([[true, true], 'online']);
});

test('a line on which a large photo delays each answer by twelve seconds is not taken for none', async () => {
  const { bus, events } = await start();
  const delayMs = 12_000;
  ping.mockImplementation(async (timeoutMs) => {
    await new Promise((resolve) => setTimeout(resolve, Math.min(delayMs, timeoutMs)));
    return delayMs < timeoutMs;
  });
  onTestFinished(() => void ping.mockImplementation(async () => isReachable));
  for (let read = 0; read < 10; read++) {
    bus.trig(RequestEvents.noAnswer);
    await vi.advanceTimersByTimeAsync(20_000);
  }
  expect(events.slice(2)).toEqual([]);
});

test('a loss that the browser reports during a check is noticed, though that check still succeeds', async () => {
  const { bus, events } = await start();
  bus.trig(RequestEvents.noAnswer);
  isReachable = false;
  window.dispatchEvent(new Event('offline'));
  await vi.advanceTimersByTimeAsync(2000);
  expect(events.slice(2)).toEqual([[false, false], 'offline']);
});

test('without a server at the start the first check is told all the same', async () => {
  isReachable = false;
  const { bus, events, isOnline } = await start();
  const checked = vi.fn();
  bus.on(OnlineCheckEvents.checked, checked);
  await vi.advanceTimersByTimeAsync(5000);
  expect([events, isOnline(), checked.mock.calls.length]).toEqual([[], false, 1]);
});

test('listeners learn that the connection went while the app was in the background', async () => {
  const { bus, events } = await start();
  isReachable = false;
  bus.trig(DeviceEvents.pause, new Event('pause')).trig(RequestEvents.noAnswer);
  await vi.advanceTimersByTimeAsync(2000);
  isReachable = true;
  bus.trig(DeviceEvents.resume, new Event('resume'));
  await vi.advanceTimersByTimeAsync(0);
  expect(events.slice(2)).toEqual([[false, false], 'paused', [true, true], 'online']);
});

test('a check that began before the phone fell asleep is repeated when it wakes', async () => {
  const { bus } = await start();
  ping.mockImplementationOnce(async () => new Promise((resolve) => setTimeout(resolve, 1000, false)));
  bus.trig(RequestEvents.noAnswer).trig(DeviceEvents.resume, new Event('resume'));
  await vi.advanceTimersByTimeAsync(1000);
  expect(ping).toHaveBeenCalledTimes(3);
});
