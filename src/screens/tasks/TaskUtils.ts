import { makeTimeLogger } from '~/kernel/base/makeTimeLogger';
import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { logFailure } from '~/server/rest/failures/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import type { Task } from '~/entities/task/Task';
import { toDueDay } from '~/entities/task/toDueDay';
import { AppStore } from '~/offline-store/store/AppStore';
import { reportTime } from '~/offline-store/store/pulls/reportTime';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import type { TaskFilterType } from '~/vocabulary/TaskFilterType';

/** How many tasks a section of a task list reads at a time. */
export const DEFAULT_TASK_LIMIT = 50;

const query = () => DomainContextProvider.queryByType(ObjectType.TASK);
const readProject = (id: string | null | undefined) =>
  DomainContextProvider.queryByType(ObjectType.PROJECT).getById(id);
const formatDay = (time: number | null | undefined) => (time ? TimeProcessor.format(time, 'dd.mm.yyyy') : '');

/** Small questions about tasks that several screens ask. */
export const TaskUtils = {
  getTasksProjectIds: (tasks: readonly Task[]): string[] => TaskUtils.getIdsByField(tasks, 'projectId'),

  getTasksByProjectId: (tasks: readonly Task[] | undefined, projectId: string): Task[] =>
    (tasks ?? []).filter(({ ancestryParents }) => ancestryParents.project === projectId),

  /** Whether the task has left its place on a sheet. A record that lacks `points` does not tell. */
  isMovedTask: (task?: { from?: unknown; points?: Task['points'] }): boolean =>
    Boolean(task?.from) || task?.points === null,

  getPlanId: ({ planId }: Task): string | undefined => planId,

  getProjectIdByTaskId: async (id: string | null | undefined): Promise<string | undefined> =>
    (await TaskUtils.getTaskById(id))?.projectId || undefined,

  /** The distinct values of a field. */
  getIdsByField: <Item, Field extends keyof Item>(items: readonly Item[], field: Field): Item[Field][] => [
    ...new Set(items.map((item) => item[field])),
  ],

  /** The plan of a task that is pinned to a sheet, else its project. */
  getParentId: (task: Task): string | undefined =>
    task.parentType === ObjectType.SHEET ? TaskUtils.getPlanId(task) : task.projectId || undefined,

  /** Never rejects: a failure is logged, and the task counts as missing. */
  async getTaskById(id: string | null | undefined): Promise<Task | undefined> {
    try {
      await awaitStartContexts();
      return await query().getById(id);
    } catch (failure) {
      logFailure('a task could not be read', failure);
      return undefined;
    }
  },

  canEditTask: (task: Task, options: { isOwn: boolean; canLog?: boolean }): boolean =>
    AppStore.isMainMode() && Acl.hasAccessByEntity(PolicyType.task_update, task, options),

  async canEditTaskById(id: string): Promise<boolean> {
    const task = await TaskUtils.getTaskById(id);
    return Boolean(task) && TaskUtils.canEditTask(task!, { isOwn: await EntityUtils.isOwn(task) });
  },

  /** "05.03.2024 - 07.03.2024": when the task was created, and when it is due. */
  getDatesValue(task?: Pick<Task, 'createdDate' | 'dueDate'> | null): string {
    const due = task?.dueDate ? formatDay(toDueDay(task.dueDate)) : '';
    return formatDay(task?.createdDate) + (due && ` - ${due}`);
  },

  /** The values that a filter can take among the tasks of the current project. */
  async getItemsForFilter(filterType: TaskFilterType) {
    const project = await readProject(ApplicationState.getCurrentProjectId());
    if (!project) return [];
    const below = new SpecificationBuilder().field('parentPath').startWith(PathUtils.getEntityPath(project));
    return query().getItemsForFilter(filterType, below.asSpecification());
  },

  /** The distinct values that `pick` finds in the tasks of a project. */
  async collectFromTasksByOption<Value>(
    projectId: string | null | undefined,
    pick: (task: Task) => Value | null | undefined,
  ): Promise<Value[]> {
    const timer = makeTimeLogger('time-task-utils');
    const project = await readProject(projectId);
    const tasks = project ? await query().getByParentPath(PathUtils.getEntityPath(project)) : [];
    const values = [...new Set(tasks.flatMap((task) => pick(task) || []))] as Value[];
    reportTime(timer, 'filter-popup', 'collectFromTasksByOption', values.length);
    return values;
  },
};
