import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/specification/Query';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { User } from './User';
import { UserApiService } from './UserApiService';
import { UserController } from './UserController';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    user: { controller: UserController; query: Query<User> };
  }
}

export const UserContextClass = describeContext({
  name: ObjectType.USER,
  entity: User,
  events: {
    ...usualEvents(UserEntriesEvents.onUserUpdated, UserEntriesEvents.onUserDeleted),
    LOGIN: UserEntriesEvents.onUserLogin,
  },
  isArchiveable: true,
  api: UserApiService,
  controller: UserController,
});
