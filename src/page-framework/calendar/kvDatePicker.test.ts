import { format } from 'date-fns';
import { expect, onTestFinished, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { dom } from '../dom/dom';
import { dropStrayPresses } from '../dom/dropStrayPresses';
import { kvclick } from '../dom/kvclick';
import { showMarkup, tap, textsOf } from '../dom/testMarkup.testing';
import { type DatePickerParams, kvDatePicker } from './kvDatePicker';

const at = (text: string) => new Date(text.replace(' ', 'T'));
const textOf = (date: Date) => format(date, 'yyyy-MM-dd HH:mm');

function makePicker(date: string, params: DatePickerParams = {}) {
  const place = showMarkup();
  const heard: string[] = [];
  const picker = new kvDatePicker(place, {
    date: at(date),
    onChanged: (changed) => heard.push(textOf(changed)),
    onOutOfRange: (isTooEarly) => heard.push(isTooEarly ? 'early' : 'late'),
    ...params,
  });
  const taps = (...cells: string[]) => cells.forEach((cell) => tap(place, `.kdp-${cell}`));
  return { place, picker, heard, taps };
}

test.each([
  ['2024-01', 0, 31],
  ['2024-02', 3, 29],
  ['2023-02', 2, 28],
  ['2024-09', 6, 30],
  ['2024-10', 1, 31],
])('%s begins after %i blanks and has %i days, seven to a row', (month, blanks, days) => {
  const { place } = makePicker(`${month}-15 10:00`);
  expect(place.find('.kdp-fake-day-item:visible')).toHaveLength(blanks);
  expect(place.find('button.kdp-day-item:visible')).toHaveLength(days);
  expect(place.find('.kdp-day-0').offset()!.left).toBe(place.find('.kdp-weekday').eq(blanks).offset()!.left);
});

test.each<[string, string, string[], string[]]>([
  ['the same day twice', '2024-05-15 10:37', ['day-0', 'day-0'], ['2024-05-01 10:37']],
  ['from a long month into a short one', '2024-01-31 10:00', ['month-navi.kdp-next', 'day-28'], ['2024-02-29 10:00']],
  ['back over a new year', '2024-01-31 10:00', ['month-navi.kdp-back', 'day-30'], ['2023-12-31 10:00']],
  ['a year after a leap day', '2024-02-29 10:00', ['year-navi.kdp-next', 'day-0'], ['2025-02-01 10:00']],
  ['a month of the year', '2024-03-31 10:00', ['month-title', 'month-3', 'day-1'], ['2024-04-02 10:00']],
  ['hours and minutes', '2024-05-15 10:37', ['hour-23', 'min-5'], ['2024-05-15 23:37', '2024-05-15 23:05']],
])('picking %s', (_, date, cells, expected) => {
  const { heard, taps } = makePicker(date);
  taps(...cells);
  expect(heard).toEqual(expected);
});

test('bounds dim whole days, refuse by the time of day, and cut what is set', () => {
  const bounds = { minDate: at('2024-05-03 15:00'), maxDate: at('2024-05-29 12:00') };
  const { place, picker, heard, taps } = makePicker('2024-05-15 10:00', bounds);
  expect(textsOf(place, '.kdp-unavailable-day')).toEqual(['1', '2', '30', '31']);
  taps('day-2', 'day-29', 'day-28');
  expect(heard).toEqual(['early', 'late', '2024-05-29 10:00']);
  const set = (value?: Date) => (picker.setDate(value), textOf(picker.getDate()));
  expect([set(at('2025-01-01 00:00')), set()]).toEqual(['2024-05-29 12:00', '2024-05-03 15:00']);
});

test('a day is announced again after another has been set', () => {
  const { picker, heard, taps } = makePicker('2024-05-15 10:00');
  taps('day-0');
  picker.setDate(at('2024-05-15 10:00'));
  taps('day-0');
  expect(heard).toHaveLength(2);
});

test('a month shows its days, as no day is chosen yet', () => {
  const { place, heard, taps } = makePicker('2024-05-15 10:00');
  taps('month-title', 'month-1');
  expect([heard, place.find('.kdp-day-item:visible').length]).toEqual([[], 3 + 29]);
});

test('a picker of months stays among them', () => {
  const { place, heard, taps } = makePicker('2024-05-31 10:00', { doNotShowDays: true });
  taps('year-title', 'month-1');
  expect([heard, place.find('.kdp-day-item:visible').length]).toEqual([['2024-02-02 10:00'], 0]);
});

test('a chosen month is marked in its own year only', () => {
  const { place, taps } = makePicker('2024-05-31 10:00', { doNotShowDays: true });
  const marked = () =>
    place
      .find('.kdp-active-month')
      .get()
      .map(({ dataset }) => dataset.num);
  taps('month-1');
  expect(marked()).toEqual(['1']);
  taps('year-navi.kdp-back');
  expect(marked()).toEqual([]);
  taps('year-navi.kdp-next');
  expect(marked()).toEqual(['1']);
});

test.each([
  ['a day and "Apply"', ['day-0', 'apply'], ['2024-05-01 10:37', 'apply']],
  ['an hour and a minute', ['hour-23', 'min-5'], ['2024-05-15 23:37', '2024-05-15 23:05']],
  ['an arrow and a day', ['month-navi.kdp-next', 'day-0'], ['2024-06-01 10:37']],
])('two quick presses, on %s, both count', (_, cells, expected) => {
  kvclick.install();
  kvclick.allowNext();
  const { place, heard } = makePicker('2024-05-15 10:37');
  const apply = dom.parse('<button class="kdp-apply"></button>').appendTo(place);
  apply.on('kvclick', () => void heard.push('apply'));
  for (const cell of cells) {
    const [button] = place.find(`.kdp-${cell}`);
    for (const type of ['mousedown', 'mouseup']) button!.dispatchEvent(new MouseEvent(type, { bubbles: true }));
  }
  expect(heard).toEqual(expected);
});

test('a double click on the title or a month chooses nothing in the view that it opens', async () => {
  onTestFinished(dropStrayPresses());
  kvclick.install();
  const { place, heard } = makePicker('2024-05-15 10:37');
  for (const [pressed, opened] of [
    ['month-title', 'month-5'],
    ['month-5', 'day-0'],
  ]) {
    await userEvent.dblClick(place.find(`.kdp-${pressed}`)[0]!);
    expect(place.find(`.kdp-${opened}:visible`)).toHaveLength(1);
  }
  expect(heard).toEqual([]);
});
