import { dom, type Elements } from '../dom/dom';

/** Calls `handler` on a long press, a right click, or the menu key on a focused row. */
export function onHeldOrRightClick(list: Elements, handler: (element: Elements) => void): void {
  list.on('kvlongtap', (event) => handler(dom(event.target as HTMLElement)));
  list.on('contextmenu', (event) => {
    const element = dom(event.target as HTMLElement);
    // Text fields and links keep the browser's own menu.
    if (!element.closest('.list-item').length || element.is('input:not([type=checkbox]), textarea, a[href]')) return;
    event.preventDefault();
    // A long touch raises `contextmenu` too, shortly before `kvlongtap`, and must not be handled twice.
    if ((event.originalEvent as PointerEvent | undefined)?.pointerType !== 'touch') handler(element);
  });
}
