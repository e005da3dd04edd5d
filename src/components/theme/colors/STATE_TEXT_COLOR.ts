import type { TaskState } from '~/vocabulary/TaskState';

/** `TaskStateColors`, darkened to a contrast of 4.5:1. Use them for text, and for the background of white text. */
export const STATE_TEXT_COLOR = {
  opened: '#b4431d',
  completed: '#7d6a00',
  verified: '#38762b',
} as const satisfies Record<TaskState, string>;
