import type { TaskState } from './TaskState';

/** The colour of each state, on pins and on screens. Pins are stored with these values, so they must not change. */
export const TaskStateColors = {
  opened: '#e26a43',
  completed: '#f3d42c',
  verified: '#5dae4b',
} as const satisfies Record<TaskState, string>;
