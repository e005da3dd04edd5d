import { expect, onTestFinished, test } from 'vitest';
import { beIn } from '~/kernel/dates/beIn.testing';
import { datesLine } from './datesLine';

test('a work begins and ends on the same days for colleagues in other time zones', async () => {
  onTestFinished(() => beIn(''));
  const zones = ['Asia/Vladivostok', 'Asia/Yekaterinburg', 'Europe/Moscow', 'Europe/London'];
  for (const zone of zones) {
    await beIn(zone);
    const entered = { startDate: new Date(2027, 0, 1).getTime(), endDate: new Date(2027, 1, 1).getTime() - 1 };
    for (const reader of zones) {
      await beIn(reader);
      expect(datesLine(entered), `${zone} to ${reader}`).toBe('01.01.2027 - 31.01.2027');
    }
  }
});
