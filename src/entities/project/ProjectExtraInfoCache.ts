import { Broadcast } from '~/kernel/base/Broadcast';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ExtraInfoCache } from '~/data/extra-info/ExtraInfoCache';
import type { ProjectExtraInfo } from '~/data/extra-info/ExtraInfos';
import { ExtraInfoUtils } from '~/data/extra-info/ExtraInfoUtils';
import { type Descendant, SubExtraInfoCache } from '~/data/extra-info/SubExtraInfoCache';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

const readTasks = (ids: readonly string[]): Promise<readonly object[]> =>
  DomainContextProvider.queryByType(ObjectType.TASK).getByIds(ids);

/** Keeps the ids of a project's tasks and plans; the states of the tasks are read each time. */
export class ProjectExtraInfoCache extends ExtraInfoCache<ProjectExtraInfo> {
  private readonly tasks = new SubExtraInfoCache(ObjectType.PROJECT);
  private readonly plans = new SubExtraInfoCache(ObjectType.PROJECT);

  constructor(
    bus = Broadcast,
    private readonly getTasks = readTasks,
  ) {
    const { beforeRemove, onPlanUpdated } = ProjectEntriesEvents;
    super(bus, beforeRemove);
    this.initCaches(this.tasks, this.plans);
    this.follow(this.tasks, ProjectTaskEvents.onCreated, ProjectTaskEvents.onDeleted);
    this.follow(this.plans, onPlanUpdated, beforeRemove);
    bus.on(ProjectTaskEvents.onUpdated, (task) => {
      // A moved or restored task now counts for other projects, and only the database knows which.
      if (task.ancestry || task.restoredDate) this.clear();
    });
  }

  fillTaskCache(projectId: string, path: string, tasks: readonly Descendant[]): void {
    this.tasks.addItems(projectId, path, tasks);
  }

  fillPlanCache(projectId: string, path: string, plans: readonly Descendant[]): void {
    this.plans.addItems(projectId, path, plans);
  }

  async createExtraInfo(id: string, includeChild: boolean): Promise<ProjectExtraInfo> {
    const tasks = await this.getTasks(this.tasks.get(id, includeChild));
    return {
      id,
      projectId: id,
      hasDocumentation: this.plans.get(id, includeChild).length > 0,
      stateCounter: ExtraInfoUtils.getTaskStateCounterList(tasks),
    };
  }
}
