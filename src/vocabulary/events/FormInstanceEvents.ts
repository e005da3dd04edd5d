import { eventTable } from '../eventTable';

/** Filled forms. `onCreated`, `onUpdated`: {id, type, ...changes}; `onRemove`: {[id]: true}. */
export const FormInstanceEvents = eventTable('formInstance', {
  onCreated: 'onfdcr',
  onUpdated: 'onfdu',
  onRemove: 'or',
});
