import { busEvent, eventTable } from '../../eventTable';
import type { ChangedIds, IdMap } from '../../payloads';

export const MspTasksEvents = eventTable('msp-tasks', {
  onDeleted: busEvent<[ids: Readonly<IdMap>]>('onDel'),
  onUpdated: busEvent<[ids?: ChangedIds]>('onUpd'),
  onTaskCountersUpdate: busEvent('onTcUpd'),
  /** The server has schedules or values that only a load of all data can bring. */
  onOutdated: busEvent(),
});
