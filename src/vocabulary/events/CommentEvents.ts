import { eventTable } from '../eventTable';

/** Comments. `onUpdated`: {id, type, ...changes}; `onDeleted`: {[id]: true}. */
export const CommentEvents = eventTable('comment', ['onUpdated', 'onDeleted']);
