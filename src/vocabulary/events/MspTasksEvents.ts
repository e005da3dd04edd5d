import { eventTable } from '../eventTable';

/** MS Project tasks. `onUpdated`: a map from each id to 1 (new) or 2 (changed); `onDeleted`: {[id]: true}. */
export const MspTasksEvents = eventTable('msp-tasks', {
  onDeleted: 'onDel',
  onUpdated: 'onUpd',
  onTaskCountersUpdate: 'onTcUpd',
});
