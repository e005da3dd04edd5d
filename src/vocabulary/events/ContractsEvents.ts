import { eventTable } from '../eventTable';

/** Contracts. `onUpdated`: {id, type, ...changes}; `onDeleted`: {[id]: true}. */
export const ContractsEvents = eventTable('contracts', {
  onDeleted: 'onDel',
  onUpdated: 'onUpd',
});
