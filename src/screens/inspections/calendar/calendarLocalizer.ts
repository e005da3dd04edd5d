import {
  addDays,
  addMonths,
  addWeeks,
  type Day,
  eachDayOfInterval,
  endOfDay,
  endOfMonth,
  endOfWeek,
  format,
  getDay,
  parse,
  startOfDay,
  startOfMonth,
  startOfWeek,
} from 'date-fns';
import { type DateLocalizer, dateFnsLocalizer } from 'react-big-calendar';
import { NUMBER_MINUTES_IN_HOUR } from '~/kernel/dates/NUMBER_MINUTES_IN_HOUR';
import { LOCALE } from '~/i18n/LOCALE';

type Bound = (date: Date, unit: string, weekStartsOn?: Day) => Date;
type Bounds = Readonly<Record<string, ((date: Date, weekStartsOn?: Day) => Date) | undefined>>;

const ADD: Readonly<Record<string, ((date: Date, count: number) => Date) | undefined>> = {
  day: addDays,
  week: addWeeks,
  month: addMonths,
};
const START: Bounds = {
  day: (date) => startOfDay(date),
  week: (date, weekStartsOn) => startOfWeek(date, { weekStartsOn }),
  month: (date) => startOfMonth(date),
};
const END: Bounds = {
  day: (date) => endOfDay(date),
  week: (date, weekStartsOn) => endOfWeek(date, { weekStartsOn }),
  month: (date) => endOfMonth(date),
};

const library = dateFnsLocalizer({ format, parse, startOfWeek, getDay, locales: LOCALE });
const { add, ...bounds } = library;
const [startOfShort, endOfShort] = [bounds.startOf, bounds.endOf] as Bound[];

const startOf: Bound = (date, unit, firstDay) => START[unit]?.(date, firstDay) ?? startOfShort!(date, unit);
const endOf: Bound = (date, unit, firstDay) => END[unit]?.(date, firstDay) ?? endOfShort!(date, unit);

/**
 * Counts days by the calendar and minutes by the clock. The library takes 24 hours for a day: where clocks change at
 * midnight, it shows one day twice, and books 9:00 for 10:00.
 */
export const calendarLocalizer: DateLocalizer = Object.assign(library, {
  startOf,
  endOf,
  add: ((date, count, unit) => ADD[unit]?.(date, count) ?? add(date, count, unit)) as typeof add,
  range: (start: Date, end: Date) => eachDayOfInterval({ start, end }),
  visibleDays(date: Date, { startOfWeek: getFirstDay }: { startOfWeek: () => Day }) {
    const firstDay = getFirstDay();
    const [start, end] = [startOfMonth(date), endOfMonth(date)];
    return eachDayOfInterval({ start: startOf(start, 'week', firstDay), end: endOf(end, 'week', firstDay) });
  },
  getMinutesFromMidnight: (date: Date) => date.getHours() * NUMBER_MINUTES_IN_HOUR + date.getMinutes(),
});
