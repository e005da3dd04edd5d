import type { EventType } from '../../EventType';
import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

/** The current user's rights. `onUpdated` and `onDeleted` come without a payload when the rights are only to be read anew. */
export const PermissionEvents = eventTable('permissions', {
  onUpdated: busEvent<[changes?: ItemChanges<'permission'>, eventType?: EventType]>('onpu'),
  onDeleted: busEvent<[ids?: Readonly<IdMap>]>('onpd'),
  onAccessGrantedToContexts: busEvent<[types: readonly string[], path: string]>('onagc'),
  onPersonalAccessGrantedToContexts: busEvent<[types: readonly string[], path: string]>('onpagc'),
  onAccessRevokedToContexts: busEvent<[types: readonly string[]]>('onarc'),
  _onReady: busEvent('onpr'),
  _loadError: busEvent('onpe'),
});
