export const UserNotifyType = { ALL: 'all', IMPORTANT: 'important' } as const;

export type UserNotifyType = (typeof UserNotifyType)[keyof typeof UserNotifyType];
