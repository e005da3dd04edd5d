import { expect, test } from 'vitest';
import { DateUtils } from './DateUtils';

const TUESDAY = new Date(2024, 2, 5, 9, 7, 5);

test('joins a day with a time of day', () => {
  const day = new Date(2024, 6, 1, 23, 59);
  expect(DateUtils.getTimeForDate(day, TUESDAY)).toEqual(new Date(2024, 6, 1, 9, 7, 5));
  expect(DateUtils.getTimeForDate(day)).toEqual(new Date(2024, 6, 1));
});

test('weeks begin on the day that is asked for', () => {
  expect(DateUtils.getStartOfWeek(TUESDAY, 0)).toBe(new Date(2024, 2, 3).getTime());
  expect(DateUtils.getStartOfWeek(TUESDAY, 3)).toBe(new Date(2024, 1, 28).getTime());
});

test.each([
  ['another day', new Date(2024, 2, 6, 9, 7, 5), false],
  ['another minute', new Date(2024, 2, 5, 9, 8, 5), true],
  ['no time', null, true],
])('%s changes the time of day: %s', (_, time, isChanged) => {
  expect(DateUtils.isTimeChanged(TUESDAY, time)).toBe(isChanged);
});

test.each([
  [TUESDAY, true],
  [new Date('?'), false],
  [TUESDAY.getTime(), false],
  [null, false],
])('%s is a valid date: %s', (value, isValid) => {
  expect(DateUtils.isValidDate(value)).toBe(isValid);
});
