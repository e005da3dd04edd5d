import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { TimersHolder } from './TimersHolder';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test('a timer that is added again starts anew', () => {
  const calls: string[] = [];
  const timers = new TimersHolder();
  const options = {
    timeout: 100,
    onCreate: () => calls.push('create'),
    onUpdate: () => calls.push('update'),
    onDone: () => calls.push('done'),
  };
  timers.add('a', options);
  vi.advanceTimersByTime(99);
  timers.add('a', options);
  vi.advanceTimersByTime(99);
  expect(calls).toEqual(['create', 'update']);
  vi.advanceTimersByTime(1);
  timers.add('a', options);
  timers.disable('a');
  timers.add('a', options);
  timers.remove('a');
  vi.runAllTimers();
  expect(calls).toEqual(['create', 'update', 'done', 'create', 'update']);
});
