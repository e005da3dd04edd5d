/** The occasions on which the rules of a form run. */
export const HOOK_TYPE = {
  VIEW_UPDATE: 'viewUpdate',
  ON_CHANGE: 'onChange',
  CAN_CHANGE: 'canChange',
  ON_CREATE: 'onCreate',
  CAN_CREATE: 'canCreate',
  CAN_DELETE: 'canDelete',
  CAN_SAVE: 'canSave',
  ON_SAVE: 'onSave',
} as const;

export type HOOK_TYPE = (typeof HOOK_TYPE)[keyof typeof HOOK_TYPE];
