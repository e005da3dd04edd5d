import type { Locale } from 'date-fns';
import { enUS } from 'date-fns/locale/en-US';
import { ru } from 'date-fns/locale/ru';

/** The date locale of each language. Other languages use the library's default. */
export const LOCALE: Readonly<Partial<Record<string, Locale>>> = { ru, en: enUS };
