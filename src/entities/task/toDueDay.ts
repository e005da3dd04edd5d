import { TimeProcessor } from '~/kernel/dates/TimeProcessor';

const HOUR_MS = 3_600_000;
const QUARTER_MS = HOUR_MS / 4;

/**
 * Returns the end of the same calendar day here. A due date is stored as the end of the day where it was entered: when
 * the 31st ends in Moscow, it is already the 1st in Yekaterinburg.
 */
export function toDueDay(dueDate: number): number {
  const nextMidnight = dueDate + 1;
  // Other programs may store another time of the day, which says nothing of a time zone.
  if (nextMidnight % QUARTER_MS || dueDate === TimeProcessor.getDayEnd(dueDate)) return dueDate;
  // Eleven hours before the midnight of any zone from UTC-10 to UTC+13, that day's date is also the date in UTC.
  const day = new Date(nextMidnight - 11 * HOUR_MS);
  return TimeProcessor.getDayEnd(new Date(day.getUTCFullYear(), day.getUTCMonth(), day.getUTCDate()));
}
