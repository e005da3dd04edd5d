import { eventTable } from '../eventTable';

/** `changeDownloadState`: the ids of the plans whose offline state has changed. */
export const PlanBGLoaderEvents = eventTable('plan-bg-loader', ['changeDownloadState']);
