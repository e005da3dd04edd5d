import type { TimeRecord } from '~/kernel/ports/trackTime';
import { createTrackmanRule } from './createTrackmanRule';

export const TimeTracking = createTrackmanRule('time', {
  logTimeTracking({ name, time, length, details }: TimeRecord): void {
    this.event(name, JSON.stringify({ length, details }), Math.round(time));
  },
});
