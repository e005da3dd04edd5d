import { eventTable } from '../eventTable';

/**
 * `onOpen` comes when a link has opened the app: {url, pageId, pushed}, where `pushed` tells whether the route was
 * opened.
 */
export const OpenAppByUrlEvents = eventTable('open-app-by-url', ['onOpen']);
