import { dom, type Elements } from '../dom/dom';

/** A long press means the same as the secondary button of a mouse, or the menu key on a focused row. */
export function onHeldOrRightClick(list: Elements, handler: (element: Elements) => void): void {
  list.on('kvlongtap', (event) => handler(dom(event.target as HTMLElement)));
  list.on('contextmenu', (event) => {
    const element = dom(event.target as HTMLElement);
    // The browser's own menu stays where one pastes a text or follows a link.
    if (!element.closest('.list-item').length || element.is('input:not([type=checkbox]), textarea, a[href]')) return;
    event.preventDefault();
    // A finger that rests on a row raises this event, too, shortly before its long press.
    if ((event.originalEvent as PointerEvent | undefined)?.pointerType !== 'touch') handler(element);
  });
}
