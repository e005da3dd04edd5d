import { busEvent, eventTable } from '../eventTable';
import type { Payloads } from '../payloads';

/** Where the user is. */
export const ApplicationEvents = eventTable('application', {
  currentProjectUpdated: busEvent<[project: Payloads['currentProject'] | null]>(),
});
