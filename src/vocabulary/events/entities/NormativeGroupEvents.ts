import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

export const NormativeGroupEvents = eventTable('normative-group', {
  onCreated: busEvent<[item: ItemChanges<'normative_group'>]>(),
  onUpdated: busEvent<[changes: ItemChanges<'normative_group'>]>(),
  onDeleted: busEvent<[ids: Readonly<IdMap>]>('onDeleted:'),
});
