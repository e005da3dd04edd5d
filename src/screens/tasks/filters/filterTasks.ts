import { makePauses } from '~/kernel/async/makePauses';
import { ExtraInfoUtils } from '~/data/extra-info/ExtraInfoUtils';
import { IsTaskFiltered } from './IsTaskFiltered';
import { TaskFiltersType } from './TaskFiltersType';

/** The tasks that pass all filters, also the one for precepts, which are known only beside the tasks. */
export async function filterTasks<Task extends { id: string }>(
  tasks: readonly Task[],
  filters: Readonly<Record<string, unknown>>,
): Promise<Task[]> {
  const pause = makePauses();
  const passed: Task[] = [];
  for (const task of tasks) {
    if (await IsTaskFiltered(task, filters)) passed.push(task);
    await pause();
  }
  return filters[TaskFiltersType.HAVE_PRECEPT] ? ExtraInfoUtils.filterTasksByPrecept(passed) : passed;
}
