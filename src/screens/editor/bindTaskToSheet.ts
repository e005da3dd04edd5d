import { confirmAction } from '~/kernel/ports/confirmAction';
import { tryAction } from '~/server/rest/failures/tryAction';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Point } from '~/entities/task/Point';
import type { Sheet } from '~/entities/sheet/Sheet';
import { readParent } from '~/offline-store/storage/readParent';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskPins } from './pins/TaskPins';

/** Moves an existing task to a point of the sheet, if the user confirms it. A failure has been shown. */
export async function bindTaskToSheet(taskId: string, sheet: Sheet, { x, y }: Point): Promise<boolean> {
  const task = TaskPins.getTaskData(taskId);
  // Only its place links it with the schedule.
  const isScheduled = task && readParent(task).parentType === ObjectType.MSP_TASK;
  if (!(await confirmAction(isScheduled ? 'editor.bindScheduledConfirm' : 'editor.bindConfirm'))) return false;
  const tasks = DomainContextProvider.controllerByType(ObjectType.TASK);
  return tryAction(() => tasks.addTaskToSheet({ id: taskId }, [{ x, y }], sheet));
}
