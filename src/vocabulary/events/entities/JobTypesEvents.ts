import { busEvent, eventTable } from '../../eventTable';
import type { ChangedIds, IdMap } from '../../payloads';

export const JobTypesEvents = eventTable('job-types', {
  onDeleted: busEvent<[ids: Readonly<IdMap>]>('onDel'),
  onUpdated: busEvent<[ids?: ChangedIds]>('onUpd'),
});
