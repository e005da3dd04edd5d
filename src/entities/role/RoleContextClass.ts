import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/specification/Query';
import { RoleEvents } from '~/vocabulary/events/entities/RoleEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Role } from './Role';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    role: { query: Query<Role> };
  }
}

export const RoleContextClass = describeContext({
  name: ObjectType.ROLE,
  entity: Role,
  events: { ...usualEvents(RoleEvents.onUpdated, RoleEvents.onDeleted), CREATE: RoleEvents.onCreated },
  cache: true,
});
