import { busEvent, eventTable } from '../../eventTable';

/** The user's task filters: saved with a change, and ready after the login. */
export const RemarksFiltersEvents = eventTable('remarks-filters', {
  onChanged: busEvent(),
  onReady: busEvent(),
});
