import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/specification/Query';
import { DocumentEvents } from '~/vocabulary/events/entities/DocumentEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Document } from './Document';
import { DocumentController } from './DocumentController';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    document: { controller: DocumentController; query: Query<Document> };
  }
}

const { onCreated, onUpdated, onRemove } = DocumentEvents;
const events = { ...usualEvents(onUpdated, onRemove), CREATE: onCreated };

export const DocumentContextClass = describeContext({
  name: ObjectType.DOCUMENT,
  entity: Document,
  events,
  localEvents: events,
  writes: 'queue',
  cache: { update: [onCreated, onUpdated], remove: [onRemove] },
  controller: DocumentController,
});
