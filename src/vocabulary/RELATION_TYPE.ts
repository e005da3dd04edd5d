/** How a user or entity belongs to another. */
export const RELATION_TYPE = {
  OWNER: 'OWNER',
  ASSIGNED_TO: 'ASSIGNED_TO',
  RELATED_TO: 'RELATED_TO',
} as const;

export type RELATION_TYPE = (typeof RELATION_TYPE)[keyof typeof RELATION_TYPE];
