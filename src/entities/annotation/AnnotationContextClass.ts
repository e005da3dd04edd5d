import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/specification/Query';
import { AnnotationEvents } from '~/vocabulary/events/entities/AnnotationEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Annotation } from './Annotation';
import { AnnotationController } from './AnnotationController';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    annotation: { controller: AnnotationController; query: Query<Annotation> };
  }
}

export const AnnotationContextClass = describeContext({
  name: ObjectType.ANNOTATION,
  entity: Annotation,
  events: usualEvents(AnnotationEvents.onUpdated, AnnotationEvents.onDeleted),
  // A phone that was away may learn of a removal only when it asks for its rows again.
  localEvents: { DELETE: AnnotationEvents.onDeleted },
  writes: 'queue',
  cache: true,
  controller: AnnotationController,
});
