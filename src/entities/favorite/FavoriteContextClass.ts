import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import { FavoriteEvents } from '~/vocabulary/events/entities/FavoriteEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Favorite } from './Favorite';
import { FavoriteController } from './FavoriteController';
import { FavoriteQuery } from './FavoriteQuery';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    favorite: { controller: FavoriteController; query: FavoriteQuery };
  }
}

export const FavoriteContextClass = describeContext({
  name: ObjectType.FAVORITE,
  entity: Favorite,
  events: usualEvents(FavoriteEvents.onUpdated, FavoriteEvents.onDeleted),
  query: FavoriteQuery,
  controller: FavoriteController,
});
