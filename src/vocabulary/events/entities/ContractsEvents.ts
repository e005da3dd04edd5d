import { busEvent, eventTable } from '../../eventTable';
import type { ChangesOrIds, IdMap } from '../../payloads';

export const ContractsEvents = eventTable('contracts', {
  onDeleted: busEvent<[ids: Readonly<IdMap>]>('onDel'),
  onUpdated: busEvent<[update: ChangesOrIds<'contract'>]>('onUpd'),
});
