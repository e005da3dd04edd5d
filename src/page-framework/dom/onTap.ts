import { dom, type Elements } from './dom';
import { kvclick, type TapEvent, type TapType } from './kvclick';

/**
 * Handles taps on descendants with `className`, including those added later. It stops the event and briefly ignores
 * further taps, so that whatever the handler opens under the finger is not tapped too.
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
