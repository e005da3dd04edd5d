import { eventTable } from '../eventTable';

/** Configurable views. `onCreated`, `onUpdated`: {id, type, ...changes}; `onRemove`: {[id]: true}. */
export const ViewEvents = eventTable('view', {
  onCreated: 'onViewCreated',
  onUpdated: 'onViewUpdated',
  onRemove: 'onViewRemove',
});
