import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import type { Task } from '~/entities/task/Task';
import { TaskConst } from '~/entities/task/TaskConst';
import { TaskStateColors } from '~/vocabulary/TaskStateColors';
import { makeTaskDraw, type TaskFigureData, type TaskRecord } from '~/viewer/tasks/TaskFigureData';
import { TL_CONST } from '~/viewer/tasks/TL_CONST';

const { TYPE, TASK_ICON } = TaskConst;

/** From the state: nothing keeps the task's own `color` current. */
export const getPinColor = ({ state }: TaskRecord): string =>
  TaskStateColors[state as keyof typeof TaskStateColors] ?? TASK_ICON.DEFAULT_COLOR;

/** The pin of a task, or undefined for one that lies on no sheet. */
export function toPin(task: Task): TaskFigureData | undefined {
  const tip = task.points?.[0];
  if (!tip) return undefined;
  const record: TaskRecord = EntityMapper.toPlainObject(task);
  const color = getPinColor(record);
  return {
    id: task.id,
    name: TL_CONST.SIMPLE_TASK,
    type: TYPE,
    ancestry: task.ancestry,
    points: [{ x: tip.x, y: tip.y }],
    styles: { fillStyle: color, strokeStyle: color, lineWidth: TASK_ICON.LINE_WIDTH },
    task: record,
    taskDraw: makeTaskDraw(),
    isOwn: EntityUtils.isOwnEntity(task),
  };
}
