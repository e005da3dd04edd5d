import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { Broadcast } from './Broadcast';
import { followEvents, onlyIf } from './followEvents';
import { whileShown } from './whileShown';

const CHANGED = OnlineCheckEvents.checked;

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  Broadcast.clean();
  vi.useRealTimers();
});

async function pass(ms: number): Promise<void> {
  vi.advanceTimersByTime(ms);
  for (let turn = 0; turn < 5; turn++) await Promise.resolve();
}

test.each([
  ['a burst of one second is one reload', 1000, 0, [1100]],
  ['a steady stream does not postpone the reload for ever', 4500, 0, [2000, 4000, 4600]],
  ['slow reloads never overlap, and the last event is followed by one', 4500, 3000, [2000, 5000]],
])('%s', async (_, streamMs, reloadMs, expected) => {
  const begin = performance.now();
  const startedAt: number[] = [];
  followEvents([CHANGED], () => {
    startedAt.push(performance.now() - begin);
    return reloadMs && new Promise((resolve) => setTimeout(resolve, reloadMs));
  });
  for (let ms = 0; ms < 10_000; ms += 100) {
    if (ms < streamMs) Broadcast.trig(CHANGED);
    await pass(100);
  }
  expect(startedAt).toEqual(expected);
});

test('a filter sees the payload, and its refusal does not stop other listeners', async () => {
  const [reload, other] = [vi.fn(), vi.fn()];
  followEvents([onlyIf(OnlineCheckEvents.changed, (state) => state === 'online')], reload);
  Broadcast.on(OnlineCheckEvents.changed, other);
  Broadcast.trig(OnlineCheckEvents.changed, 'offline');
  await pass(200);
  expect([reload.mock.calls.length, other.mock.calls.length]).toEqual([0, 1]);
  Broadcast.trig(OnlineCheckEvents.changed, 'online');
  await pass(200);
  expect(reload).toHaveBeenCalledOnce();
});

test('a failed reload does not end the following', async () => {
  const reload = vi.fn().mockRejectedValue('no connection');
  followEvents([CHANGED], reload);
  for (let turn = 0; turn < 2; turn++) {
    Broadcast.trig(CHANGED);
    await pass(200);
  }
  expect(reload).toHaveBeenCalledTimes(2);
});

test.each<[string, (screen: ReturnType<typeof whileShown>) => unknown]>([
  ['hiding', (screen) => screen.onHide()],
  ['a logout', () => Broadcast.trig(CalverinEvents.onLogout)],
])('%s drops the reloads that wait; the next showing follows again, once', async (_, end) => {
  const reload = vi.fn(() => new Promise((resolve) => setTimeout(resolve, 1000)));
  const screen = whileShown(() => [followEvents([CHANGED], reload)]);
  screen.onShow();
  // One reload runs, one waits for it, and one waits for the pause.
  for (const ms of [200, 200, 100]) {
    Broadcast.trig(CHANGED);
    await pass(ms);
  }
  end(screen);
  Broadcast.trig(CHANGED);
  await pass(5000);
  expect(reload).toHaveBeenCalledOnce();

  screen.onShow();
  screen.onShow();
  Broadcast.trig(CHANGED);
  await pass(200);
  expect(reload).toHaveBeenCalledTimes(2);
});
