/** Whether a task list is grouped by project. The values are stored on devices. */
export const RemarksGroupType = { ON: 'groupingOn', OFF: 'groupingOff' } as const;

export type RemarksGroupType = (typeof RemarksGroupType)[keyof typeof RemarksGroupType];
