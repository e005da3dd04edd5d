import { busEvent, eventTable } from '../../eventTable';

export const KeyboardPopupEvents = eventTable('keyboard-popup', {
  /** Comes twice: without values, then with the field and its scrolling container. */
  onShow: busEvent<[field?: HTMLElement, scroller?: HTMLElement | null]>('s'),
  onHide: busEvent('h'),
});
