import { TaskState } from '~/vocabulary/TaskState';
import { TaskStateColors } from '~/vocabulary/TaskStateColors';

export interface PinLook {
  readonly fill: string;
  readonly outline: string;
}

/** The tint and the outline of a pin, by the color of its task. */
export const pinLooks: Readonly<Record<string, PinLook>> = {
  [TaskStateColors.opened]: { fill: 'rgba(226, 106, 67, 0.95)', outline: 'rgba(182, 64, 26, 0.95)' },
  [TaskStateColors.completed]: { fill: 'rgba(243, 212, 44, 0.95)', outline: 'rgba(225, 150, 3, 0.95)' },
  [TaskStateColors.verified]: { fill: 'rgba(93, 174, 75, 0.95)', outline: 'rgba(69, 146, 53, 0.95)' },
};

export const OPENED_OUTLINE = pinLooks[TaskStateColors.opened]!.outline;

/** The state that a color stands for. An unknown color counts as "opened". */
export function getStateOfColor(color: string): TaskState {
  const known = Object.values(TaskState).find((state) => TaskStateColors[state] === color.toLowerCase());
  return known ?? TaskState.OPENED;
}
