import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { platform } from '~/kernel/base/platform';
import { NavigationEvents } from '~/vocabulary/events/NavigationEvents';
import { kvclick, type TapEventsClass } from './kvclick';

const GUARD_MS = { phone: 400, browser: 10 };
/** Dialogs stand outside the pages: their buttons work from the first moment. */
const GUARDED = '.kv-container :is(a, button, input, textarea)';

/**
 * Keeps a tap that changes the page from landing on the next one, and from doing what the browser would do: follow a link,
 * tick a box.
 */
export class FixClicksClass {
  constructor(
    private readonly taps: TapEventsClass = kvclick,
    private readonly bus: EventBus = Broadcast,
    private readonly isPhone = () => platform.isNative,
  ) {}

  install(): () => void {
    const onClick = (event: MouseEvent) => this.onClick(event);
    const prevent = () => this.prevent();
    const events = [NavigationEvents.onBeforePageHide, NavigationEvents.onBeforePageShow];
    document.addEventListener('click', onClick, true);
    this.bus.on(events, prevent);
    return () => {
      document.removeEventListener('click', onClick, true);
      this.bus.off(events, prevent);
    };
  }

  prevent(): void {
    this.taps.imPrevent(this.isPhone() ? GUARD_MS.phone : GUARD_MS.browser);
  }

  /** What no finger has clicked goes through: the Enter key, and code that opens the field for a file. */
  private onClick(event: MouseEvent): void {
    if (event.detail === 0 || !this.taps.isPrevent() || !(event.target as Element).closest(GUARDED)) return;
    this.prevent();
    event.stopPropagation();
    event.preventDefault();
  }
}

export const FixClicks = new FixClicksClass();
