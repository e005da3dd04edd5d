import { busEvent, eventTable } from '../../eventTable';

export interface OpenedLink {
  url: string;
  /** As the link has it: there may be no such page. */
  pageId: string;
  /** Whether the route was opened. */
  pushed: boolean;
}

/** `onOpen` comes when a link has opened the app. */
export const OpenAppByUrlEvents = eventTable('open-app-by-url', {
  onOpen: busEvent<[link: OpenedLink]>(),
});
