import { endOfMonth, startOfMonth } from 'date-fns';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { NUMBER_MINUTES_IN_HOUR } from '~/kernel/dates/NUMBER_MINUTES_IN_HOUR';
import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { screenTexts } from '~/i18n/screenTexts';
import type { CalendarEvent } from '~/entities/calendar-event/CalendarEvent';
import type { CalendarItem } from './CalendarItem';
import { VIEW_TYPE, type ViewType } from './constants';
import type { DateErrors } from './DateErrors';
import type { Period } from '~/entities/inspection-request/ScheduleFilters';

type Booking = Pick<CalendarEvent, 'id' | 'startTime' | 'endTime' | 'comment'>;

const MINUTE_MS = 60_000;
const SHORTEST_INSPECTION_MINUTES = 15;
const SHORTEST_WITH_TIME_PX = 52;
/** Ten for each hour that the calendar shows, which makes 130 px for an hour. */
const HEIGHT_FACTOR = 10;

const [OPENS, CLOSES] = [
  [9, 0],
  [21, 59],
] as const;

const atTime = (day: Date, [hours, minutes]: readonly [number, number]) =>
  new Date(new Date(day).setHours(hours, minutes));

/** Whole minutes from `b` to `a`. */
const minutesBetween = (a: Date | number, b: Date | number) => Math.trunc((Number(a) - Number(b)) / MINUTE_MS);

/** The rules of the calendar in which inspections are booked. */
export const bigCalendarHelper = {
  isOwnerEvent: ({ isOwner }: CalendarItem) => isOwner,
  isViewMonth: (view: ViewType) => view === VIEW_TYPE.MONTH,
  isViewDay: (view: ViewType) => view === VIEW_TYPE.DAY,

  /** The first and the last time of day that can be booked, on the given day. */
  getMinDateBigCalendar: (day = new Date()) => atTime(day, OPENS),
  getMaxDateBigCalendar: (day = new Date()) => atTime(day, CLOSES),

  /** What the calendar shows at this date, and has to load. */
  getPeriodByDateAndView(date: Date, view: ViewType): Period {
    const { getPeriodByDates, getStartOfWeek, getEndOfWeek, getEndOfDay } = DateUtils;
    if (view === VIEW_TYPE.DAY) return getPeriodByDates(TimeProcessor.getDayStart(date), getEndOfDay(date));
    if (view === VIEW_TYPE.WEEK) return getPeriodByDates(getStartOfWeek(date), getEndOfWeek(date));
    // The grid of a month is made of whole weeks.
    if (view === VIEW_TYPE.MONTH)
      return getPeriodByDates(getStartOfWeek(startOfMonth(date)), getEndOfWeek(endOfMonth(date)));
    return {};
  },

  toEventBigCalendarList: (bookings: readonly Booking[], ownId: string) =>
    bookings.map((booking) => bigCalendarHelper.toEventBigCalendar(booking, ownId)),

  toEventBigCalendar({ id, startTime, endTime, comment }: Booking, ownId: string): CalendarItem {
    const [start, end] = [new Date(startTime ?? NaN), new Date(endTime ?? NaN)];
    const title = (comment ?? '').split('\n', 1)[0]!;
    return {
      id,
      start,
      end,
      title,
      isOwner: id === ownId,
      ...bigCalendarHelper.getEventDataBySelectedDate(end, start),
    };
  },

  /** Replaces the user's own item in the list, or removes it. */
  changeEventList(items: CalendarItem[], own?: CalendarItem): CalendarItem[] {
    const place = items.findIndex(bigCalendarHelper.isOwnerEvent);
    if (place >= 0) items.splice(place, 1);
    if (own) items.push(own);
    return items;
  },

  /** Whether the inspection may take place then. It may overlap other bookings. */
  getErrorMessagesFromCalendarDate(start: Date, end: Date): DateErrors {
    const { isDifferenceInMinutes: isInOrder, getMinDateBigCalendar, getMaxDateBigCalendar } = bigCalendarHelper;
    const { t } = screenTexts();
    const errors: DateErrors = {};
    const isDayAllowed = isInOrder(DateUtils.getTimeForDate(), DateUtils.getTimeForDate(start));
    const isStartAllowed = isInOrder(new Date(), start) && isInOrder(getMinDateBigCalendar(start), start);
    if (!isDayAllowed) errors.appointmentDate = t('calendarEvent.error.dateFormat');
    else if (!isStartAllowed) errors.startTime = t('calendarEvent.error.startTime');
    if (!isInOrder(end, getMaxDateBigCalendar(end))) errors.endTime = t('calendarEvent.error.endTime');
    if (minutesBetween(end, start) < SHORTEST_INSPECTION_MINUTES) {
      errors.startTime = '';
      errors.endTime = t('calendarEvent.error.minTime', { value: SHORTEST_INSPECTION_MINUTES });
    }
    return errors;
  },

  /** Whether `a` is not later than `b`, seconds aside. */
  isDifferenceInMinutes: (a: Date, b: Date) => minutesBetween(a, b) <= 0,

  getEventDataBySelectedDate(end: Date, start: Date): Pick<CalendarItem, 'height' | 'isEventWithoutTime'> {
    const height = bigCalendarHelper.getEventHeight(end, start);
    return { height, isEventWithoutTime: height < SHORTEST_WITH_TIME_PX };
  },

  getEventHeight(end: Date, start: Date): number {
    const { getMinDateBigCalendar, getMaxDateBigCalendar } = bigCalendarHelper;
    const shownHours = Math.ceil(
      minutesBetween(getMaxDateBigCalendar(), getMinDateBigCalendar()) / NUMBER_MINUTES_IN_HOUR,
    );
    return Math.ceil((minutesBetween(end, start) / NUMBER_MINUTES_IN_HOUR) * shownHours * HEIGHT_FACTOR);
  },
};
