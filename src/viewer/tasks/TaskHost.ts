import type { TaskRecord } from './TaskFigureData';

/** What the task tools ask of the host. It registers these with `engine.operations`. */
export interface TaskHost {
  /** Returns at once, or null for a task that is gone. */
  getTaskData(taskId: string): TaskRecord | null;
  /** The task to clone is gone. */
  showCloneWarning(): void;
  /** The task to place is gone. */
  showBindError(): void;
}

declare module '~/drawing-core/engine/PublicApi' {
  interface PublicApi extends Partial<TaskHost> {}
}
