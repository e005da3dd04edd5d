import { confirmAction } from '~/kernel/ports/confirmAction';
import { tryAction } from '~/server/rest/failures/tryAction';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Point } from '~/entities/task/Point';
import type { Sheet } from '~/entities/sheet/Sheet';
import { ObjectType } from '~/vocabulary/ObjectType';

/** Moves an existing task to a point of the sheet, if the user confirms it. A failure has been shown. */
export async function bindTaskToSheet(taskId: string, sheet: Sheet, { x, y }: Point): Promise<boolean> {
  if (!(await confirmAction('editor.bindConfirm'))) return false;
  const tasks = DomainContextProvider.controllerByType(ObjectType.TASK);
  return tryAction(() => tasks.addTaskToSheet({ id: taskId }, [{ x, y }], sheet));
}
