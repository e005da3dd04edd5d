import { busEvent, eventTable } from '../../eventTable';

/** What is on the device of the plans kept for work offline. */
export const PlanSheetCacherEvents = eventTable('plan-sheet-cacher', {
  /** All sheets of a plan are on the device. */
  onPlanCached: busEvent<[planId: string]>(),
  onSheetCached: busEvent<[sheetId: string, planId: string]>(),
});
