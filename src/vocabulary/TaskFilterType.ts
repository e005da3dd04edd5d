/** The filters of task lists whose values the server knows. */
export const TaskFilterType = {
  /** The organisations of those who wrote the tasks. */
  AUTHOR_ORGANIZATION: 'authorOrganization',
} as const;

export type TaskFilterType = (typeof TaskFilterType)[keyof typeof TaskFilterType];
