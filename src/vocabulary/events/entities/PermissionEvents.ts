import type { EventType } from '../../EventType';
import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

/** The current user's rights. Without a payload, `onUpdated` and `onDeleted` ask to read them anew. */
export const PermissionEvents = eventTable('permissions', {
  onUpdated: busEvent<[changes?: ItemChanges<'permission'>, eventType?: EventType]>('onpu'),
  onDeleted: busEvent<[ids?: Readonly<IdMap>]>('onpd'),
  onAccessGrantedToContexts: busEvent<[types: readonly string[], path: string]>('onagc'),
  onPersonalAccessGrantedToContexts: busEvent<[types: readonly string[], path: string]>('onpagc'),
  onAccessRevokedToContexts: busEvent<[types: readonly string[]]>('onarc'),
  _onReady: busEvent('onpr'),
  _loadError: busEvent('onpe'),
});

/** The event which tells that the user may newly read types below a path. A right for "/" is a personal one. */
export const findGrantEvent = (path: string) =>
  path === '/' ? PermissionEvents.onPersonalAccessGrantedToContexts : PermissionEvents.onAccessGrantedToContexts;
