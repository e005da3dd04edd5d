import { eventTable } from '../eventTable';

/** Groups of normatives. `onCreated`, `onUpdated`: {id, type, ...changes}; `onDeleted`: {[id]: true}. */
export const NormativeGroupEvents = eventTable('normative-group', {
  onCreated: 'onCreated',
  onUpdated: 'onUpdated',
  onDeleted: 'onDeleted:',
});
