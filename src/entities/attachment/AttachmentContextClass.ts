import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/specification/Query';
import { AttachmentEvents } from '~/vocabulary/events/entities/AttachmentEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Attachment } from './Attachment';
import { AttachmentController } from './AttachmentController';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    attachment: { controller: AttachmentController; query: Query<Attachment> };
  }
}

const { onCreated, onUpdated, onDeleted } = AttachmentEvents;

export const AttachmentContextClass = describeContext({
  name: ObjectType.ATTACHMENT,
  entity: Attachment,
  events: { ...usualEvents(onUpdated, onDeleted), CREATE: onCreated },
  localEvents: { CREATE: onCreated, UPDATE: onUpdated, DELETE: onDeleted },
  writes: 'queue',
  cache: { update: [onCreated, onUpdated], remove: [onDeleted] },
  controller: AttachmentController,
});
