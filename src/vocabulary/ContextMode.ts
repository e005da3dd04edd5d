/** Whether an entity context reads from the server, or from the local database too. */
export const ContextMode = {
  ONLINE: 'ONLINE',
  OFFLINE: 'OFFLINE',
} as const;

export type ContextMode = (typeof ContextMode)[keyof typeof ContextMode];
