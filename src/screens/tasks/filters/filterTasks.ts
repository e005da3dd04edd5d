import { makePauses } from '~/kernel/async/makePauses';
import { ExtraInfoUtils } from '~/data/extra-info/ExtraInfoUtils';
import { UserCollection } from '~/entities/user/UserCollection';
import { IsTaskFiltered } from './IsTaskFiltered';
import { TaskFiltersType } from './TaskFiltersType';

/** A task names people, and only these know their organisations. */
const BY_ORGANIZATION = [TaskFiltersType.ASSIGN_USER_ORG, TaskFiltersType.OWNER_ORG];

/** The tasks that pass all filters, also the one for precepts, which are known only beside the tasks. */
export async function filterTasks<Task extends { id: string }>(
  tasks: readonly Task[],
  filters: Readonly<Record<string, unknown>>,
): Promise<Task[]> {
  // When the app starts, a phone may have read its tasks before its people. No task would pass then, and nothing
  // filters them again.
  if (BY_ORGANIZATION.some((key) => filters[key])) await UserCollection.whenLoaded();
  const pause = makePauses();
  const passed: Task[] = [];
  for (const task of tasks) {
    if (await IsTaskFiltered(task, filters)) passed.push(task);
    await pause();
  }
  return filters[TaskFiltersType.HAVE_PRECEPT] ? ExtraInfoUtils.filterTasksByPrecept(passed) : passed;
}
