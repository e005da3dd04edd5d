import { makeLogger } from '../base/makeLogger';
import { currentLanguage } from '../ports/currentLanguage';
import { buildWords, type FlatWords, markerOf } from '../text/buildWords';
import type { WordTree } from '../text/WordTree';
import { dateWords } from './dateWords';
import { midnight } from './midnight';

type Time = number | Date;
type Missing = null | undefined;

const logger = makeLogger('time-mod');

const wordsByLanguage = new Map(Object.entries(dateWords).map(([language, tree]) => [language, buildWords(tree)]));

const twoDigits = (value: number) => String(value).padStart(2, '0');

const TOKENS: Readonly<Record<string, (date: Date) => string | number>> = {
  yyyy: (date) => date.getFullYear(),
  yy: (date) => String(date.getFullYear()).slice(2),
  tm: (date) => TimeProcessor.translateWord(`month.${date.getMonth()}`),
  sm: (date) => TimeProcessor.translateWord(`short-month.${date.getMonth()}`),
  s: (date) => twoDigits(date.getSeconds()),
  mm: (date) => twoDigits(date.getMonth() + 1),
  mfull: (date) => TimeProcessor.translateWord(`month-f.${date.getMonth()}`),
  m: (date) => twoDigits(date.getMinutes()),
  h: (date) => date.getHours(),
  dofweek: (date) => TimeProcessor.translateWord(`week.${date.getDay()}`),
  dd: (date) => twoDigits(date.getDate()),
};

/** Tokens are tried in the order of `TOKENS`, where a longer one must come before a shorter one that it begins with. */
const anyToken = new RegExp(Object.keys(TOKENS).join('|'), 'g');

const daysInMonth = (date: Date) => new Date(date.getFullYear(), date.getMonth() + 1, 0).getDate();

/** Bounds of days, weeks and months in local time, and date formatting. The bounds default to the current date. */
export const TimeProcessor = {
  /** Formats a date by a mask such as "dd.mm.yyyy", "dd mfull yyyy" or "h:m". Returns '' for an invalid date. */
  format(time: Time | string | Missing, mask: string): string {
    const date = new Date(time ?? NaN);
    return isNaN(date.getTime()) ? '' : mask.replace(anyToken, (token) => String(TOKENS[token]!(date)));
  },

  getDayStart: (time?: Time | Missing) => midnight(time),
  getDayEnd: (time?: Time | Missing) => midnight(time, () => 1) - 1,

  /** Weeks begin on Monday, but a Sunday counts to the week that follows it. */
  getWeekStart: (time?: Time | Missing) => midnight(time, (date) => 1 - date.getDay()),
  getWeekEnd: (time?: Time | Missing) => midnight(time, (date) => 8 - date.getDay()) - 1,

  /** The start of the seven days before a date. */
  getWeekByEndDay: (time?: Time | Missing) => midnight(time, () => -7),

  getMonthStart: (time?: Time | Missing) => midnight(time, (date) => 1 - date.getDate()),
  getMonthEnd: (time?: Time | Missing) => midnight(time, (date) => daysInMonth(date) + 1 - date.getDate()) - 1,

  /** True for the same instant, or when neither is given. */
  compare(a: Time | string | Missing, b: Time | string | Missing): boolean {
    if (!a || !b) return (a ?? undefined) === (b ?? undefined);
    return new Date(a).getTime() === new Date(b).getTime();
  },

  /** Returns the date words of a language, after registering `tree` if given. A second registration is refused. */
  addTranslate(language: string, tree?: WordTree): Readonly<FlatWords> | undefined {
    if (tree && wordsByLanguage.has(language)) logger.error(`translates for "${language}" already defined`);
    else if (tree) wordsByLanguage.set(language, buildWords(tree));
    return wordsByLanguage.get(language);
  },

  /** The word of a key such as "week.1" in the user's language, or the key itself. */
  translateWord: (key: string): string => wordsByLanguage.get(currentLanguage())?.[markerOf(key)] ?? key,
};
