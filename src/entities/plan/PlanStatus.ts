/** How far the server is with the file of a plan. */
export const PlanStatus = {
  NORMAL: 'NORMAL',
  /** A new plan is being converted. */
  CREATE: 'CREATE',
  /** A new version of it is. */
  UPDATE: 'UPDATE',
  ERROR: 'ERROR',
  TOO_MANY_SHEETS: 'TOO_MANY_SHEETS',
} as const;

export type PlanStatus = (typeof PlanStatus)[keyof typeof PlanStatus];
