import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { SheetGaps } from './SheetGaps';

const BUSY = { status: 503, message: 'busy' };
const HOUR_MS = 3_600_000;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** A sheet with one part, whose reads fail with these failures, one after the other, and then succeed. */
function openSheet(...failures: object[]) {
  const shown: boolean[] = [];
  const gaps = new SheetGaps((isIncomplete) => shown.push(isIncomplete));
  let reads = 0;
  const part = {
    refill: async () => {
      const failure = failures[++reads];
      if (failure) gaps.report(part, failure);
    },
  };
  gaps.report(part, failures[0]);
  gaps.open();
  return { gaps, part, isIncomplete: () => shown.at(-1), countReads: () => reads };
}

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

test('what is missing is read again, more and more seldom, and at once when the connection returns', async () => {
  const { gaps, part, isIncomplete, countReads } = openSheet(BUSY, BUSY, BUSY, BUSY);
  expect(isIncomplete()).toBe(true);
  await pass(HOUR_MS);
  expect([isIncomplete(), countReads()]).toEqual([true, 3]);
  Broadcast.trig(OnlineCheckEvents.online);
  await pass(0);
  expect([isIncomplete(), countReads()]).toEqual([false, 4]);
  await pass(HOUR_MS);
  expect(countReads()).toBe(4);
  // What fails hours later is no further try.
  for (let count = 5; count < 10; count++) {
    gaps.report(part, BUSY);
    await pass(HOUR_MS);
    expect([isIncomplete(), countReads()]).toEqual([false, count]);
  }
});

test('what fails while its part is read again counts as missing', async () => {
  const { gaps, part, isIncomplete } = openSheet(BUSY);
  Broadcast.trig(OnlineCheckEvents.online);
  gaps.report(part, BUSY);
  await pass(0);
  expect(isIncomplete()).toBe(true);
  gaps.close();
  expect([isIncomplete(), vi.getTimerCount()]).toEqual([false, 0]);
});
