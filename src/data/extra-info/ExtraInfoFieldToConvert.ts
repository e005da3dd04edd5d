/** Under which field a server's summary names its entity. */
export const ExtraInfoFieldToConvert = { PROJECT_ID: 'projectId', TASK_ID: 'taskId' } as const;
