import type { AnalyticsEventArgs } from '~/vocabulary/AnalyticsEvents';
import { port } from './port';

/** `userActionAnalytics.logEvent` for the rooms above `screens/`. */
export const trackAction = port((..._event: AnalyticsEventArgs): void => {});
