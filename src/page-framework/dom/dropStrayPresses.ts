/** Nobody can have aimed at what has come sooner. */
const NOTICE_MS = 400;
/** How long a slow phone or server may take to show what a press has done. People press again meanwhile. */
const OUTCOME_MS = 5000;
const LOOK_MS = 100;
/** Each is one thing, whatever part of it is hit. */
const WHOLE = 'a, button, label, [role=button], .fenpoint-container';

/** What lies somewhere. A button that has been switched on is not what it was. */
interface Look {
  thing: EventTarget | null;
  isOn: string | null;
}

function lookAt(target: EventTarget | null): Look {
  const thing = (target instanceof Element && target.closest(WHOLE)) || target;
  return { thing, isOn: thing instanceof Element ? thing.ariaPressed : null };
}

const isSame = (one: Look, other: Look) => one.thing === other.thing && one.isOn === other.isOn;

class Press {
  readonly hit: Look;
  readonly isMouse: boolean;
  private readonly x: number;
  private readonly y: number;
  /** What lies there now, and since when. */
  private seen: Look;
  private seenAt = -Infinity;

  constructor(event: PointerEvent) {
    ({ clientX: this.x, clientY: this.y } = event);
    this.isMouse = event.pointerType === 'mouse';
    this.hit = this.seen = lookAt(event.target);
  }

  /** What it has hit is not there any more. */
  isGone(): boolean {
    const now = lookAt(document.elementFromPoint(this.x, this.y));
    if (!isSame(now, this.seen)) [this.seen, this.seenAt] = [now, performance.now()];
    return !isSame(now, this.hit);
  }

  /** Returns true for another press there that came before anybody could see what lies there now. */
  isRepeated({ clientX, clientY, timeStamp }: PointerEvent): boolean {
    const isNear = Math.hypot(clientX - this.x, clientY - this.y) < (this.isMouse ? 4 : 40);
    return isNear && timeStamp - this.seenAt < NOTICE_MS;
  }
}

/**
 * Drops the second of two quick presses if the first has opened, uncovered or moved something there. So too the click
 * that the browser sends after a touch.
 */
export function dropStrayPresses(): () => void {
  const listeners = new AbortController();
  let last: Press | undefined;
  /** The press hits what has taken the place of what the one before has hit. */
  let isOther = false;
  let isStray = false;

  const listen = <Type extends keyof WindowEventMap>(
    types: readonly Type[],
    react: (event: WindowEventMap[Type]) => void,
  ) => types.forEach((type) => addEventListener(type, react, { capture: true, signal: listeners.signal }));

  function follow(press: Press, end: number): void {
    if (press !== last) return;
    press.isGone();
    if (performance.now() < end) setTimeout(follow, LOOK_MS, press, end);
    else last = undefined;
  }

  listen(['pointerdown'], (event) => {
    const before = last;
    last = new Press(event);
    isOther = before !== undefined && before.isGone() && !isSame(last.hit, before.hit);
    isStray = isOther && before!.isRepeated(event);
    setTimeout(follow, LOOK_MS, last, performance.now() + OUTCOME_MS);
    if (isStray) event.stopImmediatePropagation();
  });
  // A finger that scrolls has pressed nothing.
  listen(['pointercancel'], () => {
    last = undefined;
    isStray = false;
  });
  // The sheet under a finger still follows it: `kvclick` and the browser's click heed `preventDefault`.
  listen(['touchend'], (event) => isStray && event.preventDefault());
  listen(['mousedown'], ({ detail }) => {
    // The browser knows which clicks of a mouse are double.
    if (last?.isMouse) isStray = isOther && detail > 1;
    else if (last) isStray ||= last.isGone();
  });
  // A click without a pointer (`detail` is 0) comes from a key or from code.
  listen(['mousedown', 'mouseup', 'click'], (event) => {
    if (!isStray || !event.detail) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  });
  return () => listeners.abort();
}
