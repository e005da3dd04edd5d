import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/specification/Query';
import { CommentEvents } from '~/vocabulary/events/entities/CommentEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Comment } from './Comment';
import { CommentController } from './CommentController';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    comment: { controller: CommentController; query: Query<Comment> };
  }
}

export const CommentContextClass = describeContext({
  name: ObjectType.COMMENT,
  entity: Comment,
  events: usualEvents(CommentEvents.onUpdated, CommentEvents.onDeleted),
  localEvents: {
    CREATE: CommentEvents.onUpdated,
    UPDATE: CommentEvents.onUpdated,
    DELETE: CommentEvents.onDeleted,
  },
  writes: 'always queue',
  cache: true,
  controller: CommentController,
});
