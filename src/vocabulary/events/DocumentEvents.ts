import { eventTable } from '../eventTable';

/** Documents. `onCreated`, `onUpdated`: {id, type, ...changes}; `onRemove`: {[id]: true}. */
export const DocumentEvents = eventTable('document', {
  onCreated: 'onircr',
  onUpdated: 'oniru',
  onRemove: 'or',
});
