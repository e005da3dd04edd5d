import { eventTable } from '../eventTable';

/** Annotations on sheets. `onUpdated`: {id, type, ...changes}; `onDeleted`: {[id]: true}. */
export const AnnotationEvents = eventTable('annotation', ['onUpdated', 'onDeleted']);
