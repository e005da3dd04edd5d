/** A new task is opened; any state may follow any other. */
export const TaskState = {
  OPENED: 'opened',
  COMPLETED: 'completed',
  VERIFIED: 'verified',
} as const;

export type TaskState = (typeof TaskState)[keyof typeof TaskState];
