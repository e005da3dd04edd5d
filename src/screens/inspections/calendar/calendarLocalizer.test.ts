import { afterEach, expect, test } from 'vitest';
import { cdp } from 'vitest/browser';
import { calendarLocalizer as localizer } from './calendarLocalizer';

const MONDAY = 1;

afterEach(() => cdp().send('Emulation.setTimezoneOverride', { timezoneId: '' }));

test.each([
  // Its clocks change at midnight, and at one o'clock to midnight.
  ['America/Havana', 2027, 3, 14, [8, 9, 10, 11, 12, 13, 14], 35],
  ['America/Havana', 2027, 11, 7, [1, 2, 3, 4, 5, 6, 7], 35],
  ['Asia/Kathmandu', 2027, 3, 14, [8, 9, 10, 11, 12, 13, 14], 35],
  ['Europe/Moscow', 2027, 11, 7, [1, 2, 3, 4, 5, 6, 7], 35],
])('in %s, %i-%i-%i stands once in its week and month, and 10:00 is booked for 10:00', async (...row) => {
  const [timezoneId, year, month, day, week, count] = row;
  await cdp().send('Emulation.setTimezoneOverride', { timezoneId });
  const ten = new Date(year, month - 1, day, 10);
  const [start, end] = [localizer.startOf(ten, 'week', MONDAY), localizer.endOf(ten, 'week', MONDAY)];
  expect(localizer.range(start, end).map((date) => date.getDate())).toEqual(week);
  const shown = localizer.visibleDays(ten, { startOfWeek: () => MONDAY });
  expect(new Set(shown.map((date) => date.toDateString())).size).toBe(count);
  expect(shown).toHaveLength(count);
  expect(localizer.getSlotDate(ten, localizer.getMinutesFromMidnight(ten), 0)).toEqual(ten);
  expect(localizer.add(ten, 1, 'day').getDate()).toBe(day + 1);
});
