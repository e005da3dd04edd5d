import { PlanCreateEvents } from '~/vocabulary/events/plans/PlanCreateEvents';
import { createTrackmanRule } from './createTrackmanRule';

/** Uploads of plans: one start for a choice of files, one end for each file. */
export const PsdRule = createTrackmanRule('psd', {
  onStart(events) {
    events.on(PlanCreateEvents.uploadStart, () => this.event('upload-start'));
    events.on(PlanCreateEvents.uploadDone, () => this.event('upload-done'));
    events.on(PlanCreateEvents.uploadFail, () => this.event('upload-fail'));
  },
});
