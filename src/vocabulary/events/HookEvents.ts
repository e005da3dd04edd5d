import { eventTable } from '../eventTable';

/** Rules of forms. `onCreated`, `onUpdated`: {id, type, ...changes}; `onRemove`: {[id]: true}. */
export const HookEvents = eventTable('hook', {
  onCreated: 'on_hook_create',
  onUpdated: 'on_hook_update',
  onRemove: 'on_hook_remove',
});
