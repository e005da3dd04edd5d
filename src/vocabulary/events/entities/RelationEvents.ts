import { busEvent, eventTable } from '../../eventTable';
import type { ChangesOrIds, IdMap } from '../../payloads';

export const RelationEvents = eventTable('sheetRelation', {
  onUpdated: busEvent<[update: ChangesOrIds<'sheetRelation'>]>(),
  onDeleted: busEvent<[ids: Readonly<IdMap>]>(),
});
