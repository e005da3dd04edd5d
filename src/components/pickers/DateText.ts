import { format, parse } from 'date-fns';
import { DateUtils } from '~/kernel/dates/DateUtils';

export type DateValue = Date | number | null | undefined;

/** A year outside of these is a slip of the finger. */
const EARLIEST = new Date(1900, 0, 1);
const LATEST = new Date(2099, 11, 31);

/** Dates as the fields show them and as they are typed. */
export const DateText = {
  FORMAT: 'dd.MM.yyyy',
  MASK: '__.__.____',

  /** Null for whatever is no date. */
  toDate(value: DateValue): Date | null {
    const date = new Date(value ?? NaN);
    return DateUtils.isValidDate(date) ? date : null;
  },

  write(value: DateValue, pattern: string): string {
    const date = DateText.toDate(value);
    return date ? format(date, pattern) : '';
  },

  /** Null for the empty text; an invalid date for one that is half typed or names no day. */
  read(text: string, pattern: string): Date | null {
    if (!text) return null;
    return text.length === pattern.length ? parse(text, pattern, new Date()) : new Date(NaN);
  },

  /** Whole days count: a limit's time of day doesn't. */
  findBrokenLimit(date: Date, min?: DateValue, max?: DateValue): 'minDate' | 'maxDate' | undefined {
    const dayOf = (value: Date | number) => new Date(value).setHours(0, 0, 0, 0);
    if (dayOf(date) < dayOf(min ?? EARLIEST)) return 'minDate';
    return dayOf(date) > dayOf(max ?? LATEST) ? 'maxDate' : undefined;
  },
};
