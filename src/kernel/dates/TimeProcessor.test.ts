import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { cdp } from 'vitest/browser';
import { currentLanguage } from '../ports/currentLanguage';
import { DateUtils } from './DateUtils';
import { TimeProcessor } from './TimeProcessor';

const TUESDAY = new Date(2024, 2, 5, 9, 7, 5);
const SUNDAY = new Date(2024, 2, 10, 12);

let language = 'ru';
let restore: () => void;
beforeEach(() => {
  restore = currentLanguage.fill(() => language);
});
afterEach(() => {
  restore();
  language = 'ru';
});

const day = (month: number, date: number) => new Date(2024, month - 1, date).getTime();

test.each([
  ['dd.mm.yyyy', '05.03.2024'],
  ['dd sm yyyy h:m', '05 мар 2024 9:07'],
  ['dd/mm/yy h:m:s', '05/03/24 9:07:05'],
  ['dd mfull yyyy', '05 Марта 2024'],
  ['dofweek, tm', 'вторник, Март'],
])('writes a date as %s', (mask, text) => {
  expect(TimeProcessor.format(TUESDAY, mask)).toBe(text);
});

test('a word put in is not searched for tokens, and a missing one shows its key', () => {
  language = 'en';
  expect(TimeProcessor.format(TUESDAY, 'tm')).toBe('March');
  language = 'xx';
  expect(TimeProcessor.format(TUESDAY, 'tm')).toBe('month.2');
});

test.each([[NaN], [null], [undefined], ['no date']])('%s is no date', (value) => {
  expect(TimeProcessor.format(value, 'dd.mm.yyyy')).toBe('');
});

test('words of a language are registered once', () => {
  const error = vi.spyOn(console, 'error').mockReturnValue();
  const words = TimeProcessor.addTranslate('ru');
  expect(TimeProcessor.addTranslate('ru', { week: ['?'] })).toBe(words);
  expect(error).toHaveBeenCalledWith(expect.any(String), 'translates for "ru" already defined');
  error.mockRestore();
});

test.each([
  ['day', TimeProcessor.getDayStart, TimeProcessor.getDayEnd, TUESDAY, day(3, 5), day(3, 6)],
  ['week', TimeProcessor.getWeekStart, TimeProcessor.getWeekEnd, TUESDAY, day(3, 4), day(3, 11)],
  ['week of a Sunday', TimeProcessor.getWeekStart, TimeProcessor.getWeekEnd, SUNDAY, day(3, 11), day(3, 18)],
  ['month', TimeProcessor.getMonthStart, TimeProcessor.getMonthEnd, TUESDAY, day(3, 1), day(4, 1)],
  ['calendar week of a Sunday', DateUtils.getStartOfWeek, DateUtils.getEndOfWeek, SUNDAY, day(3, 4), day(3, 11)],
])('bounds of a %s', (_, getStart, getEnd, date, start, next) => {
  expect([getStart(date), getEnd(date)]).toEqual([start, next - 1]);
});

test('bounds hold where clocks change', async () => {
  await cdp().send('Emulation.setTimezoneOverride', { timezoneId: 'Europe/Berlin' });
  const march = new Date(2024, 2, 20, 12);
  const changeDay = new Date(2024, 2, 31, 12);
  try {
    expect(changeDay.getTimezoneOffset()).not.toBe(march.getTimezoneOffset());
    expect(TimeProcessor.getMonthEnd(march)).toBe(new Date(2024, 3, 1).getTime() - 1);
    expect(TimeProcessor.getMonthStart(changeDay)).toBe(new Date(2024, 2, 1).getTime());
    expect(TimeProcessor.getDayEnd(changeDay)).toBe(new Date(2024, 3, 1).getTime() - 1);
  } finally {
    await cdp().send('Emulation.setTimezoneOverride', { timezoneId: '' });
  }
});

test.each([
  [null, undefined, true],
  [0, undefined, false],
  [TUESDAY.getTime(), TUESDAY, true],
  [TUESDAY, SUNDAY, false],
])('%s and %s are the same time: %s', (a, b, isSame) => {
  expect(TimeProcessor.compare(a, b)).toBe(isSame);
});
