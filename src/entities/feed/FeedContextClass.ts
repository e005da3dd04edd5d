import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import { FeedEvents } from '~/vocabulary/events/entities/FeedEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { hasPlatformServer } from '../hasPlatformServer';
import { FeedApiService } from './FeedApiService';
import { FeedController } from './FeedController';
import { FeedQuery } from './FeedQuery';
import { Post } from './Post';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    feed: { controller: FeedController; query: FeedQuery };
  }
}

const { onCreated, onUpdated, onDeleted } = FeedEvents;

export const FeedContextClass = describeContext({
  name: ObjectType.FEED,
  entity: Post,
  events: { ...usualEvents(onUpdated, onDeleted), CREATE: onCreated },
  withOffline: false,
  hasPermission: hasPlatformServer,
  api: FeedApiService,
  query: FeedQuery,
  controller: FeedController,
});
