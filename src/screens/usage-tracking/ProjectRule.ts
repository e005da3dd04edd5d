import { UploadPlanEvents } from '~/vocabulary/events/plans/UploadPlanEvents';
import { createTrackmanRule } from './createTrackmanRule';

export const ProjectRule = createTrackmanRule('project', {
  onStart(events) {
    events.on(UploadPlanEvents.onDone, () => ProjectRule.logPsdAdd());
  },
  logProjectAdd(): void {
    this.event('project-add');
  },
  logWorkAdd(): void {
    this.event('work-add');
  },
  /** A document has been uploaded. */
  logPsdAdd(): void {
    this.event('psd-add');
  },
  /** The users of one of a project's organisations have changed. */
  logIcAdd(): void {
    this.event('ic-add');
  },
});
