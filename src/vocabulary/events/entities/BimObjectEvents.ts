import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

/** Objects of building models. */
export const BimObjectEvents = eventTable('bimObject', {
  onUpdated: busEvent<[changes: ItemChanges<'bimObject'>]>(),
  onDeleted: busEvent<[ids: Readonly<IdMap>]>(),
  /** Asks for the shown object to be drawn again. */
  onDoneLocalProcessed: busEvent(),
});
