import { dom, type Elements } from './dom';

/**
 * Handles clicks, and Enter, on descendants with `className`, including those added later. `onTap` ignores the next tap
 * for half a second; use this where people tick one row after another.
 */
export function onClick(element: Elements, className: string, handler: (hit: Elements) => void): void {
  element.on('click keydown', (event) => {
    const target = dom(event.target as HTMLElement);
    const hit = target.closest(`.${className}`);
    const isEnter = event.key === 'Enter' && target.is(hit);
    if (!hit.length || (event.type === 'keydown' && !isEnter)) return;
    // Enter would click a button a second time.
    event.preventDefault();
    handler(hit);
  });
}
