import { eventTable } from '../eventTable';

/** The on-screen keyboard. `onShow` comes twice: without values, then with the field and its scrolling container. */
export const KeyboardPopupEvents = eventTable('keyboard-popup', { onShow: 's', onHide: 'h' });
