import { TimeProcessor } from '~/kernel/dates/TimeProcessor';

const MONTHS = 12;

/** The names of the months, from January. */
export const SelectDateMonths = (): string[] =>
  Array.from({ length: MONTHS }, (_, month) => TimeProcessor.translateWord(`month.${month}`));
