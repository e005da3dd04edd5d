import { dom, type Elements } from './dom';
import { kvclick, type TapEvent, type TapType } from './kvclick';

/**
 * Reacts to taps on what has a class inside an element, rows drawn later included. The tap ends there: nothing under the
 * finger gets a second one, whatever the handler opens.
 */
export function onTap(
  element: Elements,
  className: string,
  handler: (hit: Elements, event: TapEvent) => void,
  type: TapType = 'kvclick',
): void {
  element.on(type, (event) => {
    const hit = dom(event.target as HTMLElement).closest(`.${className}`);
    if (!hit[0] || !(event.currentTarget as HTMLElement).contains(hit[0])) return;
    event.preventDefault();
    event.stopPropagation();
    kvclick.imPrevent();
    handler(hit, event as unknown as TapEvent);
  });
}
