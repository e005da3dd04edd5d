import { eventTable } from '../eventTable';

/** Feeds of posts. `onCreated`, `onUpdated`: {id, type, ...changes}; `onDeleted`: {[id]: true}. */
export const FeedEvents = eventTable('feed', {
  onCreated: 'onircr',
  onDeleted: 'onDeleted',
  onUpdated: 'onUpdated',
});
