import { eventTable } from '../eventTable';

/** 3-D models. `onCreated`, `onUpdated`: {id, type, ...changes}; `onRemove`: {[id]: true}. */
export const ForgeDocumentEvents = eventTable('forgeDocument', ['onCreated', 'onUpdated', 'onRemove']);
