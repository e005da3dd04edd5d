import type { Elements } from './dom';
import { kvclick, type TapEvent } from './kvclick';

/** Reacts to a tap anywhere on an element. The tap ends there, as with `onTap`. */
export function onOwnTap(element: Elements | undefined, handler: (event: TapEvent) => void): void {
  element?.on('kvclick', (event) => {
    event.preventDefault();
    event.stopPropagation();
    kvclick.imPrevent();
    handler(event as unknown as TapEvent);
  });
}
