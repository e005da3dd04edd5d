import { type ReactNode, useState } from 'react';
import { afterEach, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { dropStrayPresses } from '~/page-framework/dom/dropStrayPresses';
import { renderRoot } from '../root/renderRoot';
import { DatePicker, type DatePickerProps } from './DatePicker';
import { DateRangePickerField } from './DateRangePickerField';
import { DateTimePicker } from './DateTimePicker';
import type { DatePair } from './RangeCalendar';
import { TimePicker } from './TimePicker';

const DAY = new Date(2024, 2, 12);
const place = document.body.appendChild(document.createElement('div'));
const field = page.getByRole('textbox');
const button = (name: string | RegExp) => page.getByRole('button', { name });
const remarks = () => Array.from(place.querySelectorAll('p'), ({ textContent }) => textContent);
let end = () => {};

const draw = (node: ReactNode) => void (end = renderRoot(place, node));

beforeAll(() => speakInTests('en'));
afterEach(() => end());

async function typeInto(input: typeof field, keys: string): Promise<void> {
  await input.tripleClick();
  await userEvent.keyboard(keys);
}

test.each<[string, DatePickerProps, keys: string, reported: string[], text: string, remark?: string]>([
  ['half a date is not reported', {}, '1203', [], '12.03', 'Enter the date as DD.MM.YYYY'],
  ['a whole one is, and clears the error', { error: true, helperText: 'No' }, '12032024', ['12.03.2024'], '12.03.2024'],
  ['an impossible one is reported, and stays an error', {}, '31022024', ['31.02.2024'], '31.02.2024', 'Invalid date'],
  ['left empty, it shows the stored date again', { value: DAY }, '{Backspace}', [], '12.03.2024'],
  ['unless it may be empty', { value: DAY, canSaveEmpty: true }, '{Backspace}', [''], ''],
])('typing: %s', async (_, props, keys, reported, text, remark) => {
  const texts: unknown[] = [];
  draw(<DatePicker {...props} onChange={(_date, typed) => texts.push(typed)} />);
  await typeInto(field, `${keys}{Enter}`);
  await expect.element(field).not.toHaveFocus();
  await expect.element(field).toHaveValue(text);
  expect(texts).toEqual(reported);
  expect(remarks()).toEqual(remark ? [remark] : []);
});

test.each([
  ['while the owner drops its date for each half-typed one', '01052025'],
  ['after the field was emptied', '{Backspace}01052025'],
])('typing goes on %s', async (_, keys) => {
  function Owner() {
    const [date, setDate] = useState<Date | null>(DAY);
    return <DatePicker canSaveEmpty value={date} onChange={(next) => setDate(Number(next) ? next : null)} />;
  }
  draw(<Owner />);
  await typeInto(field, keys);
  await expect.element(field).toHaveValue('01.05.2025');
});

test('a date beyond the limit is an error for an owner that listens', async () => {
  const onError = vi.fn();
  draw(<DatePicker name="due" minDate={DAY} onError={onError} />);
  await typeInto(field, '11032024');
  await expect.poll(remarks).toEqual(['Invalid date']);
  expect(onError).toHaveBeenCalledWith('due');
  await typeInto(field, '12032024');
  await expect.poll(remarks).toEqual([]);
});

test.each([
  ['the popup reports a day at once', false, undefined, 1],
  ['the dialog reports it on OK', true, 'OK', 1],
  ['and not on Cancel', true, 'Cancel', 0],
])('%s, without a text', async (_, isMobile, closing, reports) => {
  const onChange = vi.fn();
  draw(<DatePicker name="due" value={DAY} isMobile={isMobile} onChange={onChange} />);
  await button('Choose a date').click();
  await page.getByRole('gridcell', { name: '20' }).click();
  if (closing) await button(closing).click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  expect(onChange.mock.calls).toEqual([[new Date(2024, 2, 20), undefined, 'due']].slice(0, reports));
});

test.each([
  ['day', DatePicker, '20.03.2024'],
  ['day and time', DateTimePicker, '20.03.2024 00:00'],
])('a double click on a day chooses that %s, though the dialog moves under the pointer', async (_, Picker, chosen) => {
  onTestFinished(dropStrayPresses());
  function Owner() {
    const [date, setDate] = useState<Date | null>(null);
    return <Picker isMobile value={date} maxDate={new Date(2024, 2, 31)} onChange={setDate} />;
  }
  draw(<Owner />);
  await button('Choose a date').click();
  await page.getByRole('gridcell', { name: '20' }).dblClick();
  await button('OK').click();
  await expect.element(field).toHaveValue(chosen);
});

test('a calendar that opens with a date takes the next tap at once', async () => {
  draw(<DatePicker isMobile value={DAY} />);
  await button('Choose a date').click();
  const day = await page.getByRole('gridcell', { name: '20' }).findElement();
  expect(getComputedStyle(day).pointerEvents).toBe('auto');
});

test('a range tells what is wrong with each end, and is put right in the calendar', async () => {
  const heard: DatePair[] = [];
  const onValidate = vi.fn();
  function Owner() {
    const [range, setRange] = useState<DatePair>([DAY, null]);
    const change = (next: DatePair) => (heard.push(next), setRange(next));
    return <DateRangePickerField value={range} onChange={change} onValidate={onValidate} />;
  }
  draw(<Owner />);
  for (const [keys, shown] of [
    ['12032024', []],
    ['11032024', ['The end is before the start', 'The end is before the start']],
    ['32032024', ['Invalid date']],
  ] as const) {
    await typeInto(field.last(), keys);
    await expect.poll(remarks).toEqual(shown);
    expect(onValidate).toHaveBeenLastCalledWith(!shown.length);
  }
  await button('Select period').first().click();
  for (const day of [/, 4 March/, /, 8 March/]) await button(day).click();
  await button('Apply').click();
  await expect.element(field.last()).toHaveValue('08.03.2024');
  await typeInto(field.last(), '090324{Tab}');
  await expect.element(field.last()).toHaveValue('09.03.2024');
  expect(onValidate).toHaveBeenLastCalledWith(true);
  expect(heard.map((pair) => pair.map((date) => date?.getDate()))).toEqual([
    [12, 12],
    [12, 11],
    [4, 8],
    [4, 9],
  ]);
});

test.each<
  [string, range: [start: number, end: number], icon: 0 | 1, taps: number[], expected: [start: number, end: number]]
>([
  ['the last day alone', [0, 0], 1, [20], [0, 20]],
  ['another last day keeps the first', [4, 8], 1, [20], [4, 20]],
  ['a last day is changed in its own month', [-35, 8], 1, [20], [25, 20]],
  ['another first day keeps the last', [4, 8], 0, [6], [6, 8]],
  ['a first day behind the former last one', [4, 8], 0, [20], [20, 0]],
  ['a last day before the former first one', [4, 8], 1, [2], [0, 2]],
  ['two days in any order', [0, 0], 0, [20, 4], [4, 20]],
])('in the calendar of a range: %s', async (_, range, icon, taps, expected) => {
  const onChange = vi.fn<(pair: DatePair) => void>();
  const dates = range.map((day) => (day ? new Date(2024, 2, day) : null)) as DatePair;
  vi.setSystemTime(DAY);
  onTestFinished(() => void vi.useRealTimers());
  draw(<DateRangePickerField value={dates} onChange={onChange} />);
  await button('Select period').nth(icon).click();
  for (const day of taps) await button(new RegExp(`, ${day} March`)).click();
  await expect.poll(() => document.querySelector('.rdp-range_end')).not.toBeNull();
  await button('Apply').click();
  expect(onChange.mock.lastCall![0].map((date) => date?.getDate() ?? 0)).toEqual(expected);
});

test('a time counts once it is taken over, and only within its limits', async () => {
  const onChange = vi.fn();
  const at = (hour: number) => new Date(2024, 2, 12, hour, 5);
  draw(<TimePicker value={at(21)} minTime={at(10)} onChange={onChange} />);
  await field.click();
  await expect.element(page.getByRole('option', { name: '14 hours' })).toBeVisible();
  await button('AM').click();
  await expect.element(button('09')).toBeVisible();
  await expect.element(button('OK')).toBeDisabled();
  await button('Cancel').click();

  await expect.element(field).toHaveValue('21:05');
  await field.click();
  await expect.element(button('21')).toBeVisible();
  page.getByRole('listbox').element().focus();
  await userEvent.keyboard('{ArrowUp}');
  await button('OK').click();
  expect(onChange.mock.calls).toEqual([[at(22)]]);
});

test.each([
  ['2', 2, 2],
  ['14', 14, 14],
  ['PM and 2', 2, 14],
])('on the dial: %s', async (name, tapped, expected) => {
  const onChange = vi.fn();
  draw(<TimePicker value={DAY} onChange={onChange} />);
  await field.click();
  if (name.startsWith('PM')) await button('PM').click();
  const number = page.getByRole('option', { name: `${tapped} hours`, exact: true }).element();
  // The numbers lie below the part of the dial that takes the pointer.
  const dial = document.querySelector('.MuiClock-squareMask')!;
  const [from, to] = [dial.getBoundingClientRect(), number.getBoundingClientRect()];
  const position = { x: to.x + to.width / 2 - from.x, y: to.y + to.height / 2 - from.y };
  await page.elementLocator(dial).click({ position });
  await button('OK').click();
  expect(onChange.mock.calls).toEqual([[new Date(2024, 2, 12, expected)]]);
});
