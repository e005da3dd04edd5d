/*
 * Describes permissions to the data layer. Reading is narrowed to the current user by the read
 * strategy, while granting and revoking go through the controller, which posts to the server
 * itself.
 */
import { CurrentUser } from '~/server/session/CurrentUser';
import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/specification/Query';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Permission } from './Permission';
import { PermissionApiReadStrategy } from './PermissionApiReadStrategy';
import { PermissionController } from './PermissionController';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    permission: { controller: PermissionController; query: Query<Permission> };
  }
}

/**
 * The download endpoint is a function, so the user id is taken when it is called and not when this
 * module loads, when somebody else or nobody may be logged in.
 */
export const PermissionContextClass = describeContext({
  name: ObjectType.PERMISSION,
  entity: Permission,
  events: usualEvents(PermissionEvents.onUpdated, PermissionEvents.onDeleted),
  additionalData: { [PermissionEvents.onUpdated]: 'eventType' },
  // A phone stores only the current user's permissions.
  getDownloadEndpoint: () => `/permission?userId=${CurrentUser.getUserId()}`,
  reader: PermissionApiReadStrategy,
  controller: PermissionController,
});
