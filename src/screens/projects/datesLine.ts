import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { toLocalDates } from './toLocalDates';

const dayOf = (time?: number) => (time ? TimeProcessor.format(time, 'dd.mm.yyyy') : '');

/** "01.03.2024 - 30.06.2027"; empty without dates. */
export function datesLine(dates: { startDate?: number; endDate?: number }): string {
  const { startDate, endDate } = toLocalDates(dates);
  return dayOf(startDate) + (endDate ? ` - ${dayOf(endDate)}` : '');
}
