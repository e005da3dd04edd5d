import { getNow } from '~/kernel/dates/getNow';
import { notify } from '~/kernel/ports/notify';
import type { MspTask } from '~/offline-store/ms-project/MspTask';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';

/** A change that follows the one before within this time corrects it. */
const CORRECTION_MS = 30_000;

function notePeriodChange(id: string): void {
  const task = MspTasksCollection.getItemById(id);
  if (task) task.isPeriodChanged = true;
}

/** The lowest completion to which the user may go back now. */
function findMinimum(task: MspTask): number {
  const now = getNow();
  const { percentComplete = 0, percentChangedAt, minPercent } = task;
  const isCorrection = percentChangedAt !== undefined && percentChangedAt + CORRECTION_MS >= now;
  task.percentChangedAt = now;
  return (task.minPercent = isCorrection && minPercent !== undefined ? minPercent : percentComplete);
}

/**
 * The completion of a task may only grow. While the user corrects it, it may go back to where it stood before, and
 * after a change of the dates it may take any value.
 */
export const MspTaskPercentRule = {
  onStartDateChanged: notePeriodChange,
  onEndDateChanged: notePeriodChange,

  /** Returns the completion that the task gets, which may differ from the requested one. */
  updatePercents(id: string, requested: number): number {
    const task = MspTasksCollection.getItemById(id);
    if (!task) return 0;
    const minimum = findMinimum(task);
    // Also refuses what is no number: an emptied field.
    if (!(requested >= 0 && requested <= 100)) return task.percentComplete ?? 0;
    if (task.isPeriodChanged || requested >= minimum) return requested;
    notify('error', 'msproject.mspTasks.lessThanMinPercent');
    return minimum;
  },
};
