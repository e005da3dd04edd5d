import { TimeProcessor } from '~/kernel/dates/TimeProcessor';

const dayOf = (time?: number) => (time ? TimeProcessor.format(time, 'dd.mm.yyyy') : '');

/** "01.03.2024 - 30.06.2027"; empty without dates. */
export const datesLine = ({ startDate, endDate }: { startDate?: number; endDate?: number }): string =>
  dayOf(startDate) + (endDate ? ` - ${dayOf(endDate)}` : '');
