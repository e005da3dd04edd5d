import type { Locale } from 'date-fns';
import { enGB } from 'date-fns/locale/en-GB';
import { ru } from 'date-fns/locale/ru';

/** The date locale of each language. Other languages use the library's default. Weeks begin on Monday in both. */
export const LOCALE: Readonly<Partial<Record<string, Locale>>> = { ru, en: enGB };
