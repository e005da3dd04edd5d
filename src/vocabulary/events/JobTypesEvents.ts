import { eventTable } from '../eventTable';

/** Job types. `onUpdated`: a map of changed ids; `onDeleted`: {[id]: true}. */
export const JobTypesEvents = eventTable('job-types', {
  onDeleted: 'onDel',
  onUpdated: 'onUpd',
});
