import { dom, type Elements } from '../dom/dom';

/**
 * Ticks follow their widget alone. The browser's own click would turn one back after the tap, or turn it although the tap
 * was refused; and a click that is cancelled undoes what the widget has drawn during it.
 */
export function keepTicks(element: Elements, isTicked: (box: Elements) => boolean): void {
  element.on('click', (event) => {
    const tick = dom(event.target as HTMLElement).closest('label, [type=checkbox]');
    const box = tick.find('[type=checkbox]').addBack('[type=checkbox]');
    if (!box.length) return;
    event.preventDefault();
    setTimeout(() => box.prop('checked', isTicked(box)));
  });
}
