import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

export const NormativeEvents = eventTable('normative', {
  onCreated: busEvent<[item: ItemChanges<'normative'>]>(),
  onUpdated: busEvent<[changes: ItemChanges<'normative'>]>(),
  onDeleted: busEvent<[ids: Readonly<IdMap>]>('onDeleted:'),
});
