import { eventTable } from '../eventTable';

/** Configurable menu entries. `onCreated`, `onUpdated`: {id, type, ...changes}; `onRemove`: {[id]: true}. */
export const MenuItemEvents = eventTable('menuItem', {
  onCreated: 'onmicr',
  onUpdated: 'onmiu',
  onRemove: 'or',
});
