import { MultiMapClass } from '~/kernel/collections/MultiMapClass';
import type { MspTask } from '~/offline-store/ms-project/MspTask';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import { ScheduleRights } from '~/offline-store/ms-project/ScheduleRights';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import type { MspProjectGroup } from './MspProjectTablesClass';
import { MSP_TASK_FILTER_PREDICATES } from './mspTaskFilters';

/** The readable tasks that pass all filters, by project. Tasks without a project are left out. */
export function groupMspTasksByProject(filters: Readonly<Record<string, unknown>>): MspProjectGroup[] {
  const rights = new ScheduleRights('mspTask.read');
  const tests = Object.entries(filters).map(([key, value]) => [MSP_TASK_FILTER_PREDICATES[key], value] as const);
  const groups = new MultiMapClass<string, MspTask>();
  MspTasksCollection.walkInArray((task) => {
    const projectId = rights.findProjectId(task);
    if (!projectId || !rights.check(task)) return;
    if (tests.every(([passes, value]) => passes?.(task, value, projectId))) groups.add(projectId, task);
  });
  const projects = [...groups.getMap().keys()].flatMap((id) => ProjectsCollection.getItemById(id) ?? []);
  return ProjectsCollection.separateByTypes(projects, 'startDate').map(({ id }) => ({
    id,
    items: groups.getMap().get(id)!,
  }));
}
