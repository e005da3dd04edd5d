import { expect, onTestFinished, test } from 'vitest';
import { beIn } from '~/kernel/dates/beIn.testing';
import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { toDueDay } from './toDueDay';

const ZONES = [
  'Pacific/Auckland',
  'Asia/Kamchatka',
  'Asia/Vladivostok',
  'Asia/Kolkata',
  'Asia/Yekaterinburg',
  'Europe/London',
  'America/New_York',
  'Pacific/Honolulu',
];

test('a due date is the same day in all time zones, and ends there with it', async () => {
  onTestFinished(() => beIn(''));
  for (const zone of ZONES) {
    await beIn(zone);
    const entered = TimeProcessor.getDayEnd(new Date(2026, 11, 31));
    for (const reader of ZONES) {
      await beIn(reader);
      expect(toDueDay(entered), `${zone} to ${reader}`).toBe(new Date(2027, 0, 1).getTime() - 1);
    }
  }
});

test('another time than the end of a day is left as it is', () => {
  const time = new Date(2026, 11, 31, 1, 30).getTime();
  expect(toDueDay(time)).toBe(time);
});
