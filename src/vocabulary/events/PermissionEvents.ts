import { eventTable } from '../eventTable';

/**
 * The current user's rights. `onUpdated`: the permission; `onDeleted`: {[id]: true}; both come without payload when
 * the rights are only to be read anew. Access events: the list of entity types, and the path of a granted right.
 */
export const PermissionEvents = eventTable('permissions', {
  onUpdated: 'onpu',
  onDeleted: 'onpd',
  onAccessGrantedToContexts: 'onagc',
  onPersonalAccessGrantedToContexts: 'onpagc',
  onAccessRevokedToContexts: 'onarc',
  _onReady: 'onpr',
  _loadError: 'onpe',
});
