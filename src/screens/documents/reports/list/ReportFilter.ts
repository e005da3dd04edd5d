import type { User } from '~/entities/user/User';
import type { DatePair } from '~/components/pickers/RangeCalendar';
import type { ReportRow } from './ReportRow';

/** What is set in the filter panel. */
export interface FilterValues {
  owner: User | null;
  dates: DatePair;
}

/** The filter that the list is read with. */
export interface ReportFilter {
  start: number | null;
  end: number | null;
  owner: string;
}

const DAY_MS = 86_400_000;

export const NO_VALUES: FilterValues = { owner: null, dates: [null, null] };

/** A report's date is midnight UTC of its day, so the picked days are taken in UTC too. */
const toDay = (date: Date | null): number | null =>
  date && !isNaN(date.getTime()) ? Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) : null;

export function toReportFilter({ owner, dates: [first, last] }: FilterValues): ReportFilter {
  const end = toDay(last);
  return { start: toDay(first), end: end === null ? null : end + DAY_MS - 1, owner: owner?.id ?? '' };
}

/** Whether the server would list the report. */
export function isListed({ name, ownerId, reportDate }: ReportRow, keyword: string, filter: ReportFilter): boolean {
  const { start, end, owner } = filter;
  return (
    name.toLowerCase().includes(keyword.toLowerCase()) &&
    (!owner || owner === ownerId) &&
    (start === null || reportDate >= start) &&
    (end === null || reportDate <= end)
  );
}
