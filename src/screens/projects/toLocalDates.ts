import { toDueDay } from '~/entities/task/toDueDay';

interface Dates {
  startDate?: number;
  endDate?: number;
}

const MINUTE_MS = 60_000;

/**
 * The same calendar days here. A project is stored with the first and the last instant of its time where they were
 * entered.
 */
export function toLocalDates({ startDate, endDate }: Dates): Dates {
  // Other programs may store any time of the day, which says nothing of a time zone. Their ends are no last instants.
  const isOurs = !endDate || (endDate + 1) % MINUTE_MS === 0;
  return {
    startDate: startDate && isOurs ? toDueDay(startDate - 1) + 1 : startDate,
    endDate: endDate && toDueDay(endDate),
  };
}
