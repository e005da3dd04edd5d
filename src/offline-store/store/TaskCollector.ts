import { makePauses } from '~/kernel/async/makePauses';
import { makeLogger } from '~/kernel/base/makeLogger';
import { makeTimeLogger } from '~/kernel/base/makeTimeLogger';
import { IsTaskFiltered } from '~/kernel/ports/IsTaskFiltered';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Archive } from '../archive/Archive';
import { type OlderTask, ProjectTasks } from '../collections/ProjectTasks';
import { ProjectsCollection } from '../project-tree/ProjectsCollection';
import type { StoreItem } from '../storage/StoreItem';
import { AppStore } from './AppStore';
import type { TasksRequest } from './pulls/DataProcessor';
import { MainCollections } from './MainCollections';
import { reportTime } from './pulls/reportTime';

/** The filter pauses after this many tasks, so that the page stays responsive. */
const TASKS_PER_CHUNK = 500;

const logger = makeLogger('task-collector');

/** The project and those below it, in the order of the tree. Only projects own tasks, so folders are not entered. */
function listProjects(projectId: string): string[] {
  const below = new Set<StoreItem>();
  const addChildren = (parentId: string) => {
    for (const child of AppStore.getChildrenSync({ parentId, type: ObjectType.PROJECT })) {
      if (child.type === ObjectType.PROJECT && child.id !== projectId) below.add(child);
    }
  };
  addChildren(projectId);
  for (const { id } of below) addChildren(id);
  return [projectId, ...MainCollections.inOrder(ObjectType.PROJECT, [...below]).map(({ id }) => id)];
}

function listTasks(projectIds: readonly string[]): OlderTask[][] {
  const lists = new Map<string | undefined, OlderTask[]>(projectIds.map((id) => [id, ProjectTasks.byProject.get(id)]));
  if (AppStore.isRestoreMode()) {
    const onItem = (task: OlderTask) => ProjectTasks.isExist(task.id) || lists.get(task.projectId)?.push(task);
    Archive.walkInCachedData({ type: ObjectType.TASK, onItem });
  }
  return [...lists.values()];
}

async function filterLists(lists: OlderTask[][], { filters, useIncludedFilter }: TasksRequest): Promise<OlderTask[][]> {
  const pause = makePauses();
  const filtered: OlderTask[][] = [];
  for (const list of lists) {
    const shown: OlderTask[] = [];
    for (let start = 0; start < list.length; start += TASKS_PER_CHUNK) {
      const chunk = list.slice(start, start + TASKS_PER_CHUNK);
      const passes = await Promise.all(chunk.map(async (task) => IsTaskFiltered(task, filters, useIncludedFilter)));
      shown.push(...chunk.filter((_, index) => passes[index]));
      await pause();
    }
    filtered.push(shown);
  }
  return filtered;
}

function sortList(list: OlderTask[], { field, isReverse }: NonNullable<TasksRequest['sortParams']>): void {
  const keyOf = (task: OlderTask) => (task[field] || task.createdDate) as number | string;
  const after = isReverse ? -1 : 1;
  list.sort((a, b) => (keyOf(a) > keyOf(b) ? after : keyOf(a) < keyOf(b) ? -after : 0));
}

async function collect(request: TasksRequest): Promise<void> {
  const { projectId, filters, sortParams, onLoaded } = request;
  const timer = makeTimeLogger('remarks');
  const projectIds = listProjects(projectId);
  timer.portionTimer('make pList');
  const all = listTasks(projectIds);
  const lists = filters ? await filterLists(all, request) : all;
  if (sortParams) for (const list of lists) sortList(list, sortParams);
  const tasks: OlderTask[] = [];
  for (const list of lists) for (const task of list) tasks.push(task);
  timer.portionTimer('collectTasksByProjects');
  onLoaded?.(tasks);
  timer.portionTimer('method');
  reportTime(timer, 'p-tasks', 'getTasks', tasks.length);
}

export const TaskCollector = {
  /** The tasks of a project and of those below it, project by project. */
  getTasksByProjects(request: TasksRequest): void {
    ProjectsCollection.waitProjectsLoad(() => {
      collect(request).catch((failure: unknown) => logger.error('the tasks could not be collected', failure));
    });
  },
};
