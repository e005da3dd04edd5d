import { makeLogger } from '~/kernel/base/makeLogger';
import { PathUtils } from '~/kernel/values/PathUtils';
import { RequestUtils } from '~/server/rest/RequestUtils';
import type { ContextParts } from '~/data/core/ContextDescription';
import type { Changes } from '~/data/core/CRUDRepository';
import { EntityUtils } from '~/data/core/EntityUtils';
import type { Point } from './Point';
import type { Task } from './Task';

type Place = Parameters<typeof PathUtils.getEntityPath>[0];
type Items = readonly { id: string }[];

const logger = makeLogger('task-controller');

/** Changes tasks. The archive's operations show a failure themselves and answer false, the others leave it to the caller. */
export class TaskController {
  private readonly service;

  constructor({ service }: Pick<ContextParts<Task, unknown, unknown>, 'service'>) {
    this.service = service;
  }

  createTask(task: Changes<Task>): Promise<Task> {
    return this.service.create(task);
  }

  updateTask(id: string, changes: Changes<Task>): Promise<Task> {
    return this.service.update({ ...changes, id });
  }

  async archiveTasks(ids?: readonly string[] | null): Promise<boolean> {
    if (!ids?.length) {
      logger.warn('archive empty ids');
      return false;
    }
    return this.showFailure('project.remarks.error.archiveError', () => this.service.remove(ids));
  }

  eraseTasks(tasks: Items): Promise<boolean> {
    const ids = EntityUtils.getEntityIds(tasks);
    return this.showFailure('project.remarks.error.eraseError', () => this.service.erase(ids).then(() => true));
  }

  restoreTasks(tasks: Items): Promise<boolean> {
    const ids = EntityUtils.getEntityIds(tasks);
    return this.showFailure('project.remarks.error.restoreError', () => this.service.restore(ids).then(() => true));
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

  private async showFailure(message: string, run: () => Promise<boolean>): Promise<boolean> {
    try {
      return await run();
    } catch (failure) {
      logger.error(message, failure);
      RequestUtils.showRequestError(failure, message);
      return false;
    }
  }
}
