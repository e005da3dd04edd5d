import { dom, type Elements } from '../dom/dom';

/**
 * Makes the widget's state the only thing that sets its checkboxes. The native click is cancelled, because it would
 * toggle a box back after the tap, or toggle it although the tap was refused. Cancelling also undoes what the widget
 * set during the click, so the box is set again afterwards.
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
