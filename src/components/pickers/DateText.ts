import { format, parse } from 'date-fns';
import { DateUtils } from '~/kernel/dates/DateUtils';

export type DateValue = Date | number | null | undefined;

/** A year outside this range is taken for a typo. */
const EARLIEST = new Date(1900, 0, 1);
const LATEST = new Date(2099, 11, 31);

/** Dates as the fields show them and as they are typed. */
export const DateText = {
  FORMAT: 'dd.MM.yyyy',
  MASK: '__.__.____',

  /** Returns null if `value` is no valid date. The browser would read a stored "05.03.2026" as the 3rd of May. */
  toDate(value: DateValue | string): Date | null {
    const known = typeof value === 'string' ? value.replace(/^(\d\d?)\.(\d\d?)\.(\d{4})/, '$2/$1/$3') : value;
    const date = new Date(known ?? NaN);
    return DateUtils.isValidDate(date) ? date : null;
  },

  write(value: DateValue, pattern: string): string {
    const date = DateText.toDate(value);
    return date ? format(date, pattern) : '';
  },

  /** Returns null for '', and an invalid date for a text that is incomplete or names no real day. */
  read(text: string, pattern: string): Date | null {
    if (!text) return null;
    return text.length === pattern.length ? parse(text, pattern, new Date()) : new Date(NaN);
  },

  /** Completes the year of "05.12.26", which may be followed by a time. In "05.12.20", the year is only half typed. */
  completeYear: (text: string): string => text.replace(/^(\d\d\.\d\d\.)(?!19|20)(\d\d)(?!\d)/, '$120$2'),

  /** Compares whole days, ignoring the time of day. */
  findBrokenLimit(date: Date, min?: DateValue, max?: DateValue): 'minDate' | 'maxDate' | undefined {
    const dayOf = (value: Date | number) => new Date(value).setHours(0, 0, 0, 0);
    if (dayOf(date) < dayOf(min ?? EARLIEST)) return 'minDate';
    return dayOf(date) > dayOf(max ?? LATEST) ? 'maxDate' : undefined;
  },
};
