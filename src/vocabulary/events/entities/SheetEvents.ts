import { busEvent, eventTable } from '../../eventTable';
import type { ChangesOrIds, IdMap } from '../../payloads';

export const SheetEvents = eventTable('sheet', {
  onUpdated: busEvent<[update: ChangesOrIds<'sheet'>]>(),
  onDeleted: busEvent<[ids: Readonly<IdMap>]>(),
});
