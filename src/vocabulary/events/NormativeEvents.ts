import { eventTable } from '../eventTable';

/** Normatives. `onCreated`, `onUpdated`: {id, type, ...changes}; `onDeleted`: {[id]: true}. */
export const NormativeEvents = eventTable('normative', {
  onCreated: 'onCreated',
  onUpdated: 'onUpdated',
  onDeleted: 'onDeleted:',
});
