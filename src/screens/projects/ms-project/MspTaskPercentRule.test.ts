import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { notify } from '~/kernel/ports/notify';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import { MspTaskPercentRule } from './MspTaskPercentRule';

beforeEach(() => vi.useFakeTimers({ toFake: ['Date'] }));
afterEach(() => vi.useRealTimers());

/** Sets the values one after another: "60 50 +31 35" waits 31 seconds before the last. Returns what each became. */
function play(script: string, percentComplete?: number): string {
  MspTasksCollection.setNewList([{ id: 'a', percentComplete }]);
  const accepted: number[] = [];
  for (const step of script.split(' ')) {
    if (step.startsWith('+')) vi.advanceTimersByTime(Number(step) * 1000);
    else if (step === 'date') MspTaskPercentRule.onStartDateChanged('a');
    else {
      const percent = MspTaskPercentRule.updatePercents('a', Number.parseInt(step, 10));
      MspTasksCollection.updateItem({ id: 'a', percentComplete: percent });
      accepted.push(percent);
    }
  }
  return accepted.join(' ');
}

test.each([
  ['a correction may go back to where the first change began', '60 50 35', '60 50 40', 1],
  ['each change gives thirty seconds more', '60 +30 50 +30 45', '60 50 45', 0],
  ['later the new value is the least', '60 +31 50', '60 60', 1],
  ['after a change of the dates any value goes', 'date 5 0 100', '5 0 100', 0],
  ['what is no percentage changes nothing, silently', '101 -1 empty 60', '40 40 40 60', 0],
])('%s', (_, script, accepted, notices) => {
  const tell = vi.fn();
  const restore = notify.fill(tell);
  expect(play(script, 40)).toBe(accepted);
  expect(tell).toHaveBeenCalledTimes(notices);
  restore();
});

test('a task without a completion begins at nothing', () => {
  expect(play('30 0')).toBe('30 0');
});
