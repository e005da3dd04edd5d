import type { Elements } from '../dom/dom';

/** The tap has changed the tick already: the click that follows must not change it back. One from the keyboard is the tap. */
export function keepTicks(element: Elements): void {
  element.on('click', (event) => {
    const tick = (event.target as HTMLElement).closest('label, [type=checkbox]');
    const isPointer = (event.originalEvent as MouseEvent | undefined)?.detail !== 0;
    if (tick && (isPointer || tick.closest('.disabled'))) event.preventDefault();
  });
}
