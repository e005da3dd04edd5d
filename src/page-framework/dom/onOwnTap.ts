import type { Elements } from './dom';
import { kvclick, type TapEvent } from './kvclick';

/** Handles a tap anywhere on an element. Like `onTap`, it stops the event and briefly ignores further taps. */
export function onOwnTap(element: Elements | undefined, handler: (event: TapEvent) => void): void {
  element?.on('kvclick', (event) => {
    event.preventDefault();
    event.stopPropagation();
    kvclick.imPrevent();
    handler(event as unknown as TapEvent);
  });
}
