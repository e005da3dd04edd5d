import { guid } from '~/drawing-core/engine/guid';
import type { DrawnPoint } from '~/drawing-core/tools/DrawnFigure';
import { TaskConst } from '~/entities/task/TaskConst';
import { TaskState } from '~/vocabulary/TaskState';
import type { TaskRecord } from './TaskFigureData';

/** The task that a tool is about to pin. Until the host has given it a title, there is no pin. */
export interface TaskStartProps extends TaskRecord {
  title: string | null;
  /** In screen pixels, unlike those of a stored task. The pin's place is the first point of its figure. */
  points: readonly DrawnPoint[];
  isClone?: boolean;
  clonedFromId?: string;
}

export const makeStartProps = (points: readonly DrawnPoint[]): TaskStartProps => ({
  id: guid(),
  type: TaskConst.TYPE,
  title: null,
  description: '',
  color: TaskConst.TASK_ICON.DEFAULT_COLOR,
  state: TaskState.OPENED,
  assignUsers: [],
  dueDate: null,
  points,
  createdDate: Date.now(),
});
