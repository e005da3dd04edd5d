import type { PlanStatus } from './PlanStatus';

export const PlanStatusMessages: Readonly<Record<PlanStatus, string>> = {
  NORMAL: 'planStatus.normal',
  CREATE: 'planStatus.create',
  UPDATE: 'planStatus.update',
  ERROR: 'planStatus.error',
  TOO_MANY_SHEETS: 'planStatus.tooManySheets',
};
