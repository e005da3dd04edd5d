/** The state of the server's conversion of a plan's file. */
export const PlanStatus = {
  NORMAL: 'NORMAL',
  /** A new plan is being converted. */
  CREATE: 'CREATE',
  /** A new version is being converted. */
  UPDATE: 'UPDATE',
  ERROR: 'ERROR',
  TOO_MANY_SHEETS: 'TOO_MANY_SHEETS',
} as const;

export type PlanStatus = (typeof PlanStatus)[keyof typeof PlanStatus];
