import { busEvent, eventTable } from '../../eventTable';
import type { ChangesOrIds, IdMap } from '../../payloads';

export const AnnotationEvents = eventTable('annotation', {
  onUpdated: busEvent<[update: ChangesOrIds<'annotation'>]>(),
  onDeleted: busEvent<[ids: Readonly<IdMap>]>(),
});
