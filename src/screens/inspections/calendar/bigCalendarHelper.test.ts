import { addDays, addMinutes, subMinutes } from 'date-fns';
import { beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { bigCalendarHelper } from './bigCalendarHelper';
import { moveSheet, SHEET_STATE } from './moveSheet';

const NOW = new Date(2026, 5, 17, 12, 30);

const at = (daysAway: number, time: string) => {
  const [hours, minutes, seconds = 0] = time.split(':').map(Number);
  return new Date(2026, 5, 17 + daysAway, hours, minutes, seconds);
};

beforeAll(() => speakInTests('en'));
beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  onTestFinished(() => void vi.useRealTimers());
});

const [DATE, START, END, SHORT] = [
  { appointmentDate: 'Incorrect date entered' },
  { startTime: 'Incorrect start time entered' },
  { endTime: 'Incorrect end time entered' },
  { startTime: '', endTime: 'Minimum inspection time 15 minutes' },
];

test.each([
  ['from the opening on, a quarter of an hour', at(1, '9:00'), at(1, '9:15'), {}],
  ['a minute less', at(1, '9:00'), at(1, '9:14'), SHORT],
  ['before the opening', at(1, '8:59'), at(1, '10:00'), START],
  ['in the last minute', at(1, '21:00'), at(1, '21:59:40'), {}],
  ['after the closing', at(1, '21:00'), at(1, '22:00'), END],
  ['yesterday, too early and too late', at(-1, '8:00'), at(-1, '23:00'), { ...DATE, ...END }],
  ['half a minute ago', new Date(Number(NOW) - 30_000), addMinutes(NOW, 30), {}],
  ['a minute ago', subMinutes(NOW, 1), addMinutes(NOW, 30), START],
  ['the end before the start', at(1, '12:00'), at(1, '11:00'), SHORT],
  ['over the night', at(1, '21:00'), at(2, '10:00'), {}],
])('an inspection %s', (_, start, end, errors) => {
  expect(bigCalendarHelper.getErrorMessagesFromCalendarDate(start, end)).toEqual(errors);
});

test.each([
  [15, 33, true],
  [23, 50, true],
  [24, 52, false],
  [54, 118, false],
  [60, 130, false],
])('a booking of %i minutes is %i px high', (minutes, height, isEventWithoutTime) => {
  const data = bigCalendarHelper.getEventDataBySelectedDate(addMinutes(NOW, minutes), NOW);
  expect(data).toEqual({ height, isEventWithoutTime });
});

test.each([
  ['day', at(0, '0:00'), at(1, '0:00')],
  ['week', at(-2, '0:00'), at(5, '0:00')],
  // June 2026 begins on a Monday and ends on a Tuesday.
  ['month', at(-16, '0:00'), at(19, '0:00')],
] as const)('the shown %s is loaded whole, from Monday to Sunday', (view, start, end) => {
  const period = bigCalendarHelper.getPeriodByDateAndView(NOW, view);
  expect(period).toEqual({ startTime: Number(start), endTime: Number(end) - 1 });
});

test("the user's own booking is replaced by where he has put it", () => {
  const book = (id: string, comment: string) => ({
    id,
    comment,
    startTime: Number(NOW),
    endTime: Number(addDays(NOW, 1)),
  });
  const items = bigCalendarHelper.toEventBigCalendarList([book('a', 'Roof\nNorth side'), book('b', '')], 'a');
  expect(items.map(({ title, isOwner }) => [title, isOwner])).toEqual([
    ['Roof', true],
    ['', false],
  ]);
  const moved = { ...items[0]!, title: 'moved' };
  expect(bigCalendarHelper.changeEventList([...items], moved).map(({ title }) => title)).toEqual(['', 'moved']);
  expect(bigCalendarHelper.changeEventList([...items]).map(({ id }) => id)).toEqual(['b']);
});

const { FULL_OPENED, HALF_OPENED, CLOSED } = SHEET_STATE;

test.each([
  [FULL_OPENED, 80, true, HALF_OPENED],
  [FULL_OPENED, 80, false, FULL_OPENED],
  [FULL_OPENED, -80, true, FULL_OPENED],
  [HALF_OPENED, 80, true, CLOSED],
  [HALF_OPENED, -80, true, FULL_OPENED],
  [CLOSED, 80, true, CLOSED],
  [CLOSED, -80, true, HALF_OPENED],
])('a sheet that is %s and dragged by %i px (at its top: %s) is %s', (state, offset, isAtTop, next) => {
  expect(moveSheet(state, offset, isAtTop)).toBe(next);
});
