/** The kinds of event that the servers send. `BULK_UPDATE` is raised inside the app only. */
export const EventType = {
  CREATE: 'CREATE',
  UPDATE: 'UPDATE',
  ARCHIVE: 'ARCHIVE',
  DELETE: 'DELETE',
  RESTORE: 'RESTORE',
  MOVE: 'MOVE',
  CLONE: 'CLONE',
  COPY: 'COPY',
  IMPORT: 'IMPORT',
  AVATAR_UPDATE: 'AVATAR_UPDATE',
  CONVERSION_FINISH: 'CONVERSION_FINISH',
  ASSIGNMENT: 'ASSIGNMENT',
  LOGIN: 'LOGIN',
  BULK_UPDATE: 'BULK_UPDATE',
} as const;

export type EventType = (typeof EventType)[keyof typeof EventType];
