import { expect, onTestFinished, test, vi } from 'vitest';
import { onNewDay } from './onNewDay';

test('tells of each new day, until released', () => {
  vi.useFakeTimers({ now: new Date(2026, 11, 29, 18) });
  onTestFinished(() => void vi.useRealTimers());
  const onChange = vi.fn();
  const release = onNewDay(onChange);
  const told = [3, 5, 20, 8].map((hours) => {
    vi.advanceTimersByTime(hours * 3_600_000);
    return onChange.mock.calls.length;
  });
  expect(told).toEqual([0, 1, 1, 2]);
  release();
  vi.advanceTimersByTime(86_400_000);
  expect(onChange).toHaveBeenCalledTimes(2);
});
