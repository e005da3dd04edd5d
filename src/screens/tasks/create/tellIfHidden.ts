import { notify } from '~/kernel/ports/notify';
import { logFailure } from '~/server/rest/failures/logFailure';
import { sameUser } from '~/server/session/sameUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import type { Task } from '~/entities/task/Task';
import { ObjectType } from '~/vocabulary/ObjectType';
import { OpenEditTask } from '../dialog/OpenEditTask';
import { DefaultTaskFilters } from '../filters/DefaultTaskFilters';
import { filterTasks } from '../filters/filterTasks';
import { TaskFiltersStore } from '../filters/TaskFiltersStore';
import { words } from './words';

/** Long enough to reach the button in the notice. */
const SHOWN_MS = 10_000;

/**
 * Call it with a task that the user has just created. If his filters hide it, he would think that it was lost and
 * create another.
 */
export async function tellIfHidden(task: Task | null): Promise<void> {
  if (!task) return;
  const isSameUser = sameUser();
  try {
    await DefaultTaskFilters.fill();
    // The app may have been open since yesterday.
    TaskFiltersStore.clearIncludes();
    const filters = {};
    const isFiltered = TaskFiltersStore.processFiltersValues(filters);
    if (!isFiltered) return;
    const stored = await DomainContextProvider.queryByType(ObjectType.TASK).getById(task.id);
    // The user may also have removed it at once.
    if (!stored || EntityUtils.isArchived(stored)) return;
    // On a phone a task that was just created lacks its author and date, while the stored one may lack the latest
    // edits.
    const current = EntityMapper.updateFields(stored, EntityMapper.toPlainObject(task));
    if ((await filterTasks([current], filters)).length || !isSameUser()) return;
    const onOpen = () => OpenEditTask(task.id);
    notify('info', words.key('edit-task.hiddenByFilter'), { autoHideDuration: SHOWN_MS, onOpen });
  } catch (failure) {
    logFailure('a new task could not be compared with the filters', failure);
  }
}
