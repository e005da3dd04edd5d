import { currentLanguage } from '../ports/currentLanguage';
import { getNow } from './getNow';
import { midnight } from './midnight';
import { TimeProcessor } from './TimeProcessor';

type Time = number | Date;

const MONDAY = 1;

const weekStart = (time: Time, firstDay: number, weeksAway: number) =>
  midnight(time, (date) => weeksAway * 7 - ((date.getDay() - firstDay + 7) % 7));

/** Date helpers of the newer screens, in local time. */
export const DateUtils = {
  isValidDate: (value: unknown): value is Date => value instanceof Date && !isNaN(value.getTime()),

  getEndOfDay: TimeProcessor.getDayEnd,
  getNowTimestamp: getNow,

  /** A day (today when none is given) at the time of day of another date, or at midnight. */
  getTimeForDate(day: Time = Date.now(), time?: Time): Date {
    const date = new Date(day);
    const clock = new Date(time ?? TimeProcessor.getDayStart(date));
    date.setHours(clock.getHours(), clock.getMinutes(), clock.getSeconds(), clock.getMilliseconds());
    return date;
  },

  /** The first instant of the calendar week. `firstDay` counts from 0, Sunday. */
  getStartOfWeek: (time: Time, firstDay = MONDAY) => weekStart(time, firstDay, 0),
  getEndOfWeek: (time: Time, firstDay = MONDAY) => weekStart(time, firstDay, 1) - 1,

  getPeriodByDates: (start: Time, end: Time) => ({ startTime: Number(start), endTime: Number(end) }),

  getDateMonthAndYear: (time: Time | null | undefined): string => {
    const text = TimeProcessor.format(time, 'dd mfull yyyy');
    return currentLanguage() === 'ru' ? text.toLowerCase() : text;
  },
  getDateMonth: (time: Time | null | undefined) => TimeProcessor.format(time, 'dd sm'),
  getHoursAndMinutes: (time: Time | null | undefined) => TimeProcessor.format(time, 'h:m'),

  /** Whether two times differ in their time of day. */
  isTimeChanged: (a: Time | null | undefined, b: Time | null | undefined) =>
    TimeProcessor.format(a, 'h:m:s') !== TimeProcessor.format(b, 'h:m:s'),
};
