import { busEvent, eventTable } from '../../eventTable';
import type { PageId } from '../../PageId';
import type { Payloads } from '../../payloads';

export interface PageChange {
  prevId: PageId | null;
  nextId: PageId;
}

export const NavigationEvents = eventTable('navigation', {
  onBeforeChange: busEvent<[change: PageChange]>(),
  onChanged: busEvent<[change: PageChange]>(),
  onBeforePageShow: busEvent<[page: Payloads['page']]>(),
  onPageShow: busEvent<[page: Payloads['page']]>(),
  onBeforePageHide: busEvent<[page: Payloads['page']]>(),
  onPageHide: busEvent<[page: Payloads['page']]>(),
  onSlideStart: busEvent(),
  onSlideStop: busEvent(),
  onDefaultPage: busEvent(),
});
