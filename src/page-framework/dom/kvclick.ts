import $ from 'jquery';

/** Given as the data of the first handler: `element.on('kvclick', { longClick: 300 }, open)`. */
export interface TapOptions {
  /** After each tap, all taps are ignored for this many milliseconds. */
  longClick?: number | true;
  longTapDelay?: number;
  /** Taps on the press, not on the release. */
  handleWhenDown?: boolean;
}

export type TapType = 'kvclick' | 'kvlongtap';

export interface TapEvent extends JQuery.TriggeredEvent {
  /** The type of the native event that caused the tap. */
  otype?: string;
  posEx: number;
  posEy: number;
}

type InputEvent = MouseEvent | TouchEvent;

const STILL_PX = 3;
const LONG_TAP_MS = 700;
/** A phone sends a mouse click after each touch. A tap within this time of the last one is ignored as such a click. */
const REPEAT_MS = 500;
const SUPPRESSION_MS = 400;
const SUPPRESSION_OF_PRESS_MS = 100;

const isTouch = (event: InputEvent): event is TouchEvent => 'changedTouches' in event;

function positionOf(event: InputEvent): [x: number, y: number] {
  if (!isTouch(event)) return [event.clientX, event.clientY];
  const { pageX, pageY } = (event.touches[0] ?? event.changedTouches[0])!;
  return [pageX, pageY];
}

/** What the taps of all elements share. */
class TapStateClass {
  /** The bindings of the pressed element and of its ancestors. */
  readonly pressed = new Set<Binding>();
  /** In the time of `performance.now()`: a phone's clock may be set back. */
  private suppressedUntil = -Infinity;
  private lastTapAt = -Infinity;
  /** True until the browser has sent all events of the tap. `allowNext` does not end it. */
  isTapping = false;

  suppress(ms: number): void {
    this.suppressedUntil = performance.now() + ms;
  }

  allowNext(): void {
    this.suppressedUntil = this.lastTapAt = -Infinity;
  }

  isSuppressed(): boolean {
    return performance.now() < this.suppressedUntil;
  }

  isRepeated(): boolean {
    return performance.now() - this.lastTapAt < REPEAT_MS;
  }

  onTap(): void {
    this.lastTapAt = performance.now();
    this.isTapping = true;
    setTimeout(() => (this.isTapping = false));
    for (const binding of [...this.pressed]) binding.endPress();
  }
}

/** Follows the presses of one element for one type of tap. */
class Binding {
  private readonly listeners = new AbortController();
  private start: readonly [x: number, y: number] = [0, 0];
  private last = this.start;
  private timer?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly state: TapStateClass,
    private readonly element: HTMLElement,
    private readonly type: TapType,
    private readonly options: TapOptions,
  ) {
    const follow = (events: readonly string[], react: (event: never) => void) => {
      for (const event of events) {
        // Handlers may cancel only the release. The other listeners are passive, so that they never delay scrolling.
        const passive = !['touchend', 'mouseup', 'click'].includes(event);
        element.addEventListener(event, react as (event: Event) => void, { passive, signal: this.listeners.signal });
      }
    };
    follow(['touchstart', 'mousedown'], (event: InputEvent) => this.onPress(event));
    follow(['touchmove', 'mousemove'], (event: InputEvent) => this.onMove(event));
    follow(['touchcancel', 'mouseleave'], () => this.endPress());
    if (type === 'kvlongtap') follow(['touchend', 'mouseup'], () => this.endPress());
    else {
      follow(['touchend', 'mouseup'], (event: InputEvent) => this.onRelease(event));
      follow(['click'], (event: MouseEvent) => this.onClick(event));
    }
  }

  endPress(): void {
    clearTimeout(this.timer);
    this.state.pressed.delete(this);
  }

  end(): void {
    this.endPress();
    this.listeners.abort();
  }

  private onPress(event: InputEvent): void {
    if (this.state.isSuppressed() || (!isTouch(event) && event.button !== 0)) return;
    this.start = this.last = positionOf(event);
    this.state.pressed.add(this);
    const { target } = event;
    if (this.type === 'kvlongtap') {
      clearTimeout(this.timer);
      this.timer = setTimeout(() => this.onHeld(target), this.options.longTapDelay ?? LONG_TAP_MS);
    } else if (this.options.handleWhenDown) {
      this.state.suppress(SUPPRESSION_OF_PRESS_MS);
      this.fire($.Event(this.type, { target }));
    }
  }

  private onMove(event: InputEvent): void {
    if (!this.state.pressed.has(this)) return;
    this.last = positionOf(event);
    if (this.last.some((at, axis) => Math.abs(at - this.start[axis]!) > STILL_PX)) this.endPress();
  }

  private onHeld(target: EventTarget | null): void {
    if (!this.state.isSuppressed()) this.fire($.Event(this.type, { target }));
  }

  private onRelease(event: InputEvent): void {
    const isPressed = this.state.pressed.has(this);
    this.endPress();
    if (!isPressed || event.defaultPrevented || this.state.isSuppressed()) return;
    // In a text field, quickly repeated taps count too.
    if (!this.state.isRepeated() || (event.target as Element).matches('input, textarea')) this.fireFrom(event);
  }

  /** A click without a pointer comes from the keyboard or a screen reader, which sends a press and a release first. */
  private onClick(event: MouseEvent): void {
    const { state } = this;
    if (!event.isTrusted || event.detail !== 0 || state.isTapping) return;
    if (!state.isSuppressed() && !state.isRepeated()) this.fireFrom(event);
  }

  private fireFrom(event: InputEvent): void {
    this.fire($.Event(event as never, { type: this.type, otype: event.type }));
    const { longClick } = this.options;
    if (longClick) this.state.suppress(Number(longClick));
  }

  private fire(event: JQuery.Event): void {
    const [posEx, posEy] = this.last;
    this.state.onTap();
    $(this.element).triggerHandler(Object.assign(event, { posEx, posEy }));
  }
}

/**
 * The tap events that the older pages use instead of `click`: `kvclick` for a press that did not move, and `kvlongtap`
 * for one that was held. Of nested elements with handlers, only the innermost gets the tap.
 */
export class TapEventsClass {
  private readonly state = new TapStateClass();

  install(): void {
    for (const type of ['kvclick', 'kvlongtap'] as const) this.installType(type);
  }

  /** Ignores taps for `ms`, for example after a tap that changes the screen. A later call replaces the deadline. */
  imPrevent(ms?: number): void {
    this.state.suppress(ms || SUPPRESSION_MS);
  }

  /** Accepts the next tap however soon it comes: people tick one row after another. Call it in the handler of a tap. */
  allowNext(): void {
    this.state.allowNext();
  }

  isPrevent(): boolean {
    return this.state.isSuppressed();
  }

  private installType(type: TapType): void {
    const bindings = new WeakMap<HTMLElement, Binding>();
    const { state } = this;
    Object.assign($.event.special, {
      [type]: {
        setup(this: HTMLElement, options?: TapOptions) {
          bindings.set(this, new Binding(state, this, type, options ?? {}));
        },
        teardown(this: HTMLElement) {
          bindings.get(this)?.end();
          bindings.delete(this);
        },
      },
    });
  }
}

export const kvclick = new TapEventsClass();
