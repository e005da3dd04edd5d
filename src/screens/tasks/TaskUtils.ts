import { logFailure } from '~/server/rest/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/EntityUtils';
import { Acl } from '~/access/Acl';
import type { Task } from '~/entities/task/Task';
import { AppStore } from '~/offline-store/store/AppStore';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';

/** Small questions about tasks that several screens ask. */
export const TaskUtils = {
  /** The plan of a task that is pinned to a sheet, else its project. */
  getParentId: (task: Task): string | undefined =>
    task.parentType === ObjectType.SHEET ? task.planId : task.projectId || undefined,

  /** Never rejects: a failure is logged, and the task counts as missing. */
  async getTaskById(id: string | null | undefined): Promise<Task | undefined> {
    try {
      return await DomainContextProvider.queryByType(ObjectType.TASK).getById(id);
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
};
