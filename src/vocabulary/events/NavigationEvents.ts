import { eventTable } from '../eventTable';

/**
 * Page switches. `onBeforeChange` and `onChanged` carry {prevId, nextId}, the events of showing and hiding the page, the
 * others nothing.
 */
export const NavigationEvents = eventTable('navigation', [
  'onBeforeChange',
  'onChanged',
  'onBeforePageShow',
  'onPageShow',
  'onBeforePageHide',
  'onPageHide',
  'onSlideStart',
  'onSlideStop',
  'onDefaultPage',
]);
