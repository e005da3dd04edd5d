import { describeContext } from '~/data/core/ContextDescription';
import { TagEvents } from '~/vocabulary/events/entities/TagEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { hasPlatformServer } from '../hasPlatformServer';
import { Tag } from './Tag';
import { TagController } from './TagController';
import { TagQuery } from './TagQuery';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    tag: { controller: TagController; query: TagQuery };
  }
}

const { onCreate, onUpdate, onRemove } = TagEvents;

export const TagContextClass = describeContext({
  name: ObjectType.TAG,
  entity: Tag,
  endpoint: '/tags',
  events: { CREATE: onCreate, UPDATE: onUpdate, DELETE: onRemove },
  writes: 'queue',
  cache: { update: [onCreate, onUpdate], remove: [onRemove] },
  hasPermission: hasPlatformServer,
  query: TagQuery,
  controller: TagController,
});
