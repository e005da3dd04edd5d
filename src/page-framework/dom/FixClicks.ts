import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { platform } from '~/kernel/base/platform';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { kvclick, type TapEventsClass } from './kvclick';

const GUARD_MS = { phone: 400, browser: 10 };
/** Dialogs are outside `.kv-container`, so their buttons are never blocked. */
const GUARDED = '.kv-container :is(a, button, input, textarea)';

/**
 * Blocks clicks for a moment after a page change. Otherwise the tap that changed the page would also hit the new one,
 * and follow a link or tick a checkbox there.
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

  /** Clicks without a pointer (`detail` is 0) pass: the Enter key, and code that opens the file chooser. */
  private onClick(event: MouseEvent): void {
    if (event.detail === 0 || !this.taps.isPrevent() || !(event.target as Element).closest(GUARDED)) return;
    this.prevent();
    event.stopPropagation();
    event.preventDefault();
  }
}

export const FixClicks = new FixClicksClass();
