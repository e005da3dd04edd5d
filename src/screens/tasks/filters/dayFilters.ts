import { midnight } from '~/kernel/dates/midnight';
import { TaskFiltersType } from './TaskFiltersType';

/** The stored form of a span of time: two times in milliseconds, both within the span. */
export const toPeriod = (start: number, end: number): string => `${start},${end}`;

/** Filters whose value is the current day, whichever day they were switched on. */
export const dayFilters = {
  [TaskFiltersType.TODAY]: () => toPeriod(midnight(null), midnight(null, () => 1) - 1),
  [TaskFiltersType.OVERDUE_TODAY_DATE]: () => midnight(null),
} as const;
