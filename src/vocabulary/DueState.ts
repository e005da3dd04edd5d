/** How a task stands to its due date, as the lists show it. */
export const DueState = { OVERDUE: 'overdue', ALMOST_OVERDUE: 'almostOverdue', NORMAL: 'normal' } as const;

export type DueState = (typeof DueState)[keyof typeof DueState];
