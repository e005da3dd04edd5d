import { busEvent, eventTable } from '../../eventTable';
import type { ChangesOrIds, IdMap } from '../../payloads';

export const OrganizationEvents = eventTable('organization', {
  onUpdated: busEvent<[update: ChangesOrIds<'organization'>]>(),
  onDeleted: busEvent<[ids: Readonly<IdMap>]>(),
});
