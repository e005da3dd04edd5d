import { toDueDay } from '~/entities/task/toDueDay';

interface Dates {
  startDate?: number;
  endDate?: number;
}

/** The same calendar days here. A project is stored with the first and the last instant of its time where they were entered. */
export const toLocalDates = ({ startDate, endDate }: Dates): Dates => ({
  startDate: startDate && toDueDay(startDate - 1) + 1,
  endDate: endDate && toDueDay(endDate),
});
