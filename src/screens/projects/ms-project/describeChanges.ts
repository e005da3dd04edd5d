import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { translateText } from '~/kernel/ports/translateText';
import type { MspTaskChanges } from './MspTaskCommandSender';

/** Tells the user what he has entered for a task of a schedule. */
export function describeChanges({ percentComplete, start, finish }: MspTaskChanges): string[] {
  const dateOf = (key: string, time?: number) =>
    time ? [`${translateText(`msproject.mspTasks.list.${key}`)} ${TimeProcessor.format(time, 'dd.mm.yyyy')}`] : [];
  const percent = percentComplete === undefined ? [] : [`${percentComplete}%`];
  return [...percent, ...dateOf('startDate', start), ...dateOf('endDate', finish)];
}
