import { busEvent, eventTable } from '../../eventTable';

/** The download of plans for work offline. */
export const PlanBGLoaderEvents = eventTable('plan-bg-loader', {
  changeDownloadState: busEvent<[planIds: readonly string[]]>(),
});
