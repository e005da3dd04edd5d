import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { EventType } from '~/vocabulary/EventType';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskState } from '~/vocabulary/TaskState';
import { ProjectsCollection } from '../project-tree/ProjectsCollection';
import type { StoreItem } from '../storage/StoreItem';
import { withParent } from '../storage/withParent';
import { MainCollections } from '../store/MainCollections';
import { Stream } from '../stream/Stream';
import { AbstractCollection } from './AbstractCollection';

export interface OlderTask extends StoreItem {
  /** The innermost project and the plan above it. */
  projectId?: string;
  planId?: string | null;
}

function makeTask(record: StoreItem): OlderTask {
  const task: OlderTask = withParent(record);
  if (!record.ancestry) return task;
  const { project, plan } = PathUtils.getLastIdsByTypes(record.ancestry);
  // A task that leaves its sheet has no plan any more.
  return { ...task, projectId: project, planId: plan ?? null };
}

/** The tasks of the older screens. */
export class ProjectTasksClass extends AbstractCollection<OlderTask> {
  readonly PARENT_TYPES = { project: ObjectType.PROJECT, sheet: ObjectType.SHEET };
  /** Finds the tasks on sheets too, without a walk through folders and plans. */
  readonly byProject = this.items.addIndex(({ projectId }) => projectId);
  /** For each state, the tasks that were created under a task of a schedule, by the id of that task. */
  readonly bySchedule = Object.values(TaskState).map((state) => ({
    state,
    tasks: this.items.addIndex((task) =>
      task.state === state && task.parentType === ObjectType.MSP_TASK ? task.parentId : undefined,
    ),
  }));

  constructor(private readonly stream: Pick<typeof Stream, 'send'> = Stream) {
    super({
      name: 'tasks',
      kind: ObjectType.TASK,
      load: 'tasks',
      priority: 2,
      createStructure: makeTask,
    });
  }

  /** Drops the tasks whose project is gone. A missing sheet is no reason: reading sheets takes a separate right. */
  override cleanRemoved(): void {
    const lostProjects = this.byProject.keys().filter((id) => !ProjectsCollection.isExist(id));
    const ids = lostProjects.flatMap((id) => this.byProject.get(id)).map(({ id }) => id);
    MainCollections.removeBelow(ids);
    this.items.remove(ids);
  }

  walkInTasks(visit: (task: OlderTask) => unknown): void {
    this.walkInArray(visit);
  }

  /** Queues the command to archive a task. The task stays in the collection until the server's event arrives. */
  sendRemoveTask(id: string): void {
    const change = { eventType: EventType.ARCHIVE, objectType: ObjectType.TASK, objectId: id };
    this.stream.send({ type: ObjectType.TASK, data: change }, id);
  }
}

export const ProjectTasks = new ProjectTasksClass();
