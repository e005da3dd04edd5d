import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { debounce } from './debounce';

const run = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  run.mockReset();
});
afterEach(() => {
  vi.useRealTimers();
});

test('a burst runs once, after its last call, with the arguments and receiver of that call', () => {
  const list = { update: debounce(run) };
  for (const value of [1, 2, 3]) {
    list.update(value);
    vi.advanceTimersByTime(199);
  }
  expect(run).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(run.mock.calls).toEqual([[3]]);
  expect(run.mock.contexts).toEqual([list]);
});

test('an endless burst runs at the longest wait, counted anew for each burst', () => {
  const times: number[] = [];
  const start = Date.now();
  const update = debounce(() => times.push(Date.now() - start), 100, 250);
  for (let call = 0; call < 12; call++) {
    update();
    vi.advanceTimersByTime(50);
  }
  vi.runAllTimers();
  expect(times).toEqual([250, 500, 650]);
});

test('a call may run at once, and a pending one may be dropped', () => {
  const update = debounce(run, 100);
  update('pending');
  update.immediately = true;
  update('now');
  expect(run.mock.calls).toEqual([['now']]);
  update('dropped');
  update.stop();
  vi.runAllTimers();
  expect(run).toHaveBeenCalledOnce();
  update('later');
  vi.runAllTimers();
  expect(run).toHaveBeenLastCalledWith('later');
});
