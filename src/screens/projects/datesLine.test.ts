import { expect, onTestFinished, test } from 'vitest';
import { beIn } from '~/kernel/dates/beIn.testing';
import { datesLine } from './datesLine';

test('a work begins and ends on the same days for colleagues in other time zones, whoever has entered them', async () => {
  onTestFinished(() => beIn(''));
  const zones = ['Asia/Vladivostok', 'Asia/Yekaterinburg', 'Europe/Moscow', 'Europe/London'];
  const entered: { startDate: number; endDate: number }[] = [];
  for (const zone of zones) {
    await beIn(zone);
    entered.push({ startDate: new Date(2027, 0, 1).getTime(), endDate: new Date(2027, 1, 1).getTime() - 1 });
  }
  for (const reader of zones) {
    await beIn(reader);
    const shown = entered.flatMap(({ startDate }) => entered.map(({ endDate }) => datesLine({ startDate, endDate })));
    expect(new Set(shown), reader).toEqual(new Set(['01.01.2027 - 31.01.2027']));
  }
});

test('a start at another time of the day, as other programs store it, keeps its day', async () => {
  onTestFinished(() => beIn(''));
  await beIn('Europe/Moscow');
  const [startDate, endDate] = [1, 31].map((day) => new Date(2027, 0, day, 18).getTime());
  expect(datesLine({ startDate, endDate })).toBe('01.01.2027 - 31.01.2027');
});
