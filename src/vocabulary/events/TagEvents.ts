import { eventTable } from '../eventTable';

/** Tags. `onCreate`, `onUpdate`: {id, type, ...changes}; `onRemove`: {[id]: true}. */
export const TagEvents = eventTable('tag', {
  onCreate: 'onTagCreate',
  onUpdate: 'onTagUpdate',
  onRemove: 'onTagRemove',
});
