import { eventTable } from '../eventTable';

/** Attachments. `onCreated`, `onUpdated`: {id, type, ...changes}; `onDeleted`: {[id]: true}. */
export const AttachmentEvents = eventTable('attachment', ['onCreated', 'onUpdated', 'onDeleted']);
