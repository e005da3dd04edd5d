import { makeLogger } from '~/kernel/base/makeLogger';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { tryAction } from '~/server/rest/failures/tryAction';
import type { ContextParts } from '~/data/core/ContextDescription';
import type { Changes, Update } from '~/data/core/CRUDRepository';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { getParent } from '~/data/core/entity/getParent';
import { TaskState } from '~/vocabulary/TaskState';
import type { Point } from './Point';
import type { Task } from './Task';

type Place = Parameters<typeof PathUtils.getEntityPath>[0];
type Items = readonly { id: string }[];

const logger = makeLogger('task-controller');

/** Changes tasks. Archiving, erasing and restoring show their failure and return false; the other methods reject. */
export class TaskController {
  private readonly service;
  private readonly repository;

  constructor({ service, repository }: Pick<ContextParts<Task, unknown, unknown>, 'service' | 'repository'>) {
    this.service = service;
    this.repository = repository;
  }

  /**
   * Gives the task what lists search for: on a phone it is listed long before the server completes it. May be called
   * again after a failure, also with other values.
   */
  createTask(task: Changes<Task> & { id: string }): Promise<Task> {
    const projectsPath = PathUtils.getProjectsPath(task.ancestry);
    return this.repository.createOnce({ state: TaskState.OPENED, projectsPath, ...getParent(task.ancestry), ...task });
  }

  updateTask(id: string, changes: Update<Task>): Promise<Task> {
    return this.service.update({ ...changes, id });
  }

  async archiveTasks(ids?: readonly string[] | null): Promise<boolean> {
    if (!ids?.length) {
      logger.warn('archive empty ids');
      return false;
    }
    return tryAction(() => this.service.remove(ids).then(() => true), 'project.remarks.error.archiveError');
  }

  eraseTasks(tasks: Items): Promise<boolean> {
    const ids = EntityUtils.getEntityIds(tasks);
    return tryAction(() => this.service.erase(ids), 'project.remarks.error.eraseError');
  }

  restoreTasks(tasks: Items): Promise<boolean> {
    const ids = EntityUtils.getEntityIds(tasks);
    return tryAction(() => this.service.restore(ids), 'project.remarks.error.restoreError');
  }

  /** Pins the task to a sheet. */
  addTaskToSheet(task: Pick<Task, 'id'>, points: Point[], sheet: Place): Promise<Task> {
    return this.move(task.id, sheet, points);
  }

  /** Takes the pin away and keeps the task under the new parent. */
  removeTaskFromSheet(task: Pick<Task, 'id'>, parent: Place): Promise<Task> {
    return this.move(task.id, parent, null);
  }

  private move(id: string, parent: Place, points: Point[] | null): Promise<Task> {
    const ancestry = PathUtils.getEntityPath(parent);
    return this.updateTask(id, { ancestry, projectsPath: PathUtils.getProjectsPath(ancestry), points });
  }
}
