import { eventTable } from '../eventTable';

/** Custom forms. `onCreated`, `onUpdated`: {id, type, ...changes}; `onRemove`: {[id]: true}. */
export const FormEvents = eventTable('form', {
  onCreated: 'on_form_create',
  onUpdated: 'on_form_update',
  onRemove: 'on_form_remove',
});
