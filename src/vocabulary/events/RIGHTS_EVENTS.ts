import { PermissionEvents } from './entities/PermissionEvents';

/** After any of these, access checks may answer differently. */
export const RIGHTS_EVENTS = [PermissionEvents.onUpdated, PermissionEvents.onDeleted, PermissionEvents._onReady];
