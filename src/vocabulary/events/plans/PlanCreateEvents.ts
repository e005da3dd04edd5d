import { busEvent, eventTable } from '../../eventTable';

/** Uploads of plans as pages follow them: one start for a choice of files, one end for each file. */
export const PlanCreateEvents = eventTable('plan-create', {
  uploadStart: busEvent(),
  uploadDone: busEvent(),
  uploadFail: busEvent(),
});
