/** The order of the sections in a task list. */
export const TaskSelectionPriority = { HIGH: 2, DEFAULT: 1, LOW: 0 } as const;

export type TaskSelectionPriority = (typeof TaskSelectionPriority)[keyof typeof TaskSelectionPriority];
