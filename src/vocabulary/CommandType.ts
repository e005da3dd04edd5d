/** The kinds of queued changes; the values are stored. */
export const CommandType = {
  CREATE: 'create',
  UPDATE: 'update',
  DELETE: 'delete',
} as const;

export type CommandType = (typeof CommandType)[keyof typeof CommandType];
