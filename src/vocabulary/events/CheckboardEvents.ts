import { eventTable } from '../eventTable';

/** Checkboards. `onCreated`, `onUpdated`: {id, type, ...changes}; `onRemove`: {[id]: true}. */
export const CheckboardEvents = eventTable('checkboard', {
  onCreated: 'onCheckboardCreate',
  onUpdated: 'onCheckboardUpdate',
  onRemove: 'onCheckboardRemove',
});
