import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskState } from '~/vocabulary/TaskState';
import { TaskStateColors } from '~/vocabulary/TaskStateColors';

/** Tasks as the older code and the plan viewer name them. */
export const TaskConst = Object.freeze({
  TYPE: ObjectType.TASK,
  /** A pin on a plan. */
  S_TYPE: 'sheetTask',
  P_TYPE: 'projectTask',
  STATES: TaskState,
  TASK_ICON: { RADIUS: 18, EXT_RADIUS: 21, LINE_WIDTH: 2, DEFAULT_COLOR: TaskStateColors.opened },
});
