import type { TaskState } from '~/vocabulary/TaskState';

export interface TaskStateCounter {
  state: TaskState;
  count: number;
}

export interface ProjectExtraInfo {
  id: string;
  projectId: string;
  /** The project holds plans. */
  hasDocumentation: boolean;
  stateCounter: TaskStateCounter[];
}

export interface TaskExtraInfo {
  id: string;
  taskId: string;
  hasImage: boolean;
  /** A generated document is attached to the task. */
  hasReport: boolean;
  hasComment: boolean;
}

/** The small summaries that lists show beside an entity, by its type. */
export interface ExtraInfos {
  project: ProjectExtraInfo;
  task: TaskExtraInfo;
}
