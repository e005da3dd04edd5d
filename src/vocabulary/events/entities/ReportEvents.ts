import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

export const ReportEvents = eventTable('report', {
  onCreated: busEvent<[item: ItemChanges<'report'>]>(),
  onDeleted: busEvent<[ids: Readonly<IdMap>]>(),
  onUpdated: busEvent<[changes: ItemChanges<'report'>]>(),
});
