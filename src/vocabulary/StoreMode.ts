/** What lists show: live items, or archived ones too. The value is stored. */
export const StoreMode = {
  MAIN: 'mainMode',
  RESTORE: 'restoreMode',
} as const;

export type StoreMode = (typeof StoreMode)[keyof typeof StoreMode];
