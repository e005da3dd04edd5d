import type { PlainItem } from '~/data/core/entity/PlainItem';
import type { ColorValue } from '~/drawing-core/engine/colorToStr';
import type { PartData } from '~/drawing-core/parts/FigureData';
import type { DrawnPoint } from '~/drawing-core/tools/DrawnFigure';
import { TaskConst } from '~/entities/task/TaskConst';

/** A task's plain record, as far as its pin and the task tools read it. */
export interface TaskRecord extends PlainItem {
  title?: string | null;
  state?: string;
  ancestry?: string;
  /** The BIM object that the task is about. */
  objectId?: string;
}

/** How a pin is drawn now. */
export interface TaskDraw {
  rad: number;
  extRad: number;
  focused: boolean;
  oldFocused?: boolean;
}

/** The data of one pin. */
export interface TaskFigureData extends PartData {
  type: string;
  /** Both colors are that of the task's state. */
  styles: { fillStyle?: ColorValue; strokeStyle?: ColorValue; lineWidth: number };
  /** The tip of the pin, in units of the plan. */
  points: readonly DrawnPoint[];
  task?: TaskRecord;
  taskDraw: TaskDraw;
  /** The task is the current user's own. */
  isOwn: boolean;
}

const { RADIUS, EXT_RADIUS } = TaskConst.TASK_ICON;

export const makeTaskDraw = (): TaskDraw => ({ rad: RADIUS, extRad: EXT_RADIUS, focused: false });
