/** The kind of change that a line of a task's history records. */
export const ActivityAction = {
  ADD: 'ADD',
  REMOVE: 'REMOVE',
  UPDATE: 'UPDATE',
  CLEAN: 'CLEAN',
  CREATE: 'CREATE',
  CLONE: 'CLONE',
  ARCHIVE: 'ARCHIVE',
  MOVE: 'MOVE',
} as const;

export type ActivityAction = (typeof ActivityAction)[keyof typeof ActivityAction];
