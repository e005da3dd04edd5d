import { expect, test } from 'vitest';
import { midnight } from '~/kernel/dates/midnight';
import { TaskOverdue } from './TaskOverdue';

const endOfDay = (daysAway: number) => midnight(null, () => daysAway + 1) - 1;

test.each([
  ['opened', endOfDay(-1), 'overdue'],
  ['opened', midnight(null), 'almostOverdue'],
  ['opened', endOfDay(2), 'almostOverdue'],
  ['opened', endOfDay(3), 'normal'],
  ['opened', undefined, 'normal'],
  ['completed', endOfDay(-1), 'normal'],
])('a task that is %s and due at %s is %s', (state, dueDate, expected) => {
  expect(TaskOverdue.getDueState({ state, dueDate })).toBe(expected);
});
