import type { Locale } from 'date-fns';
import { enUS } from 'date-fns/locale/en-US';
import { ru } from 'date-fns/locale/ru';

/** How dates are written, by language; languages without an entry are left to the library. */
export const LOCALE: Readonly<Partial<Record<string, Locale>>> = { ru, en: enUS };
