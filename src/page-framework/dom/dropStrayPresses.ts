/** The longest pause within a double press. */
const DOUBLE_MS = 500;
/** Each is one thing, whatever part of it is hit. */
const WHOLE = 'a, button, label, [role=button], .fenpoint-container';

function findThing(x: number, y: number): Element | null {
  const part = document.elementFromPoint(x, y);
  return part?.closest(WHOLE) ?? part;
}

/**
 * Drops the second press of a double one if the first has opened, uncovered or moved something there. So too the click
 * that the browser sends after a touch.
 */
export function dropStrayPresses(): () => void {
  const listeners = new AbortController();
  const options = { capture: true, signal: listeners.signal };
  let last = { x: 0, y: 0, at: -Infinity, isMouse: false, thing: null as Element | null, isOn: null as string | null };
  /** The press hits what has taken the place of what the one before has hit. */
  let isOther = false;
  let isStray = false;

  const isGone = () => findThing(last.x, last.y) !== last.thing;

  function onPress(event: PointerEvent): void {
    const { clientX: x, clientY: y, timeStamp: at } = event;
    const isMouse = event.pointerType === 'mouse';
    const thing = findThing(x, y);
    const isOn = thing?.ariaPressed ?? null;
    // A button that has been switched on is not what it was.
    isOther = thing === last.thing ? isOn !== last.isOn : isGone();
    isStray = isOther && at - last.at < DOUBLE_MS && Math.hypot(x - last.x, y - last.y) < (isMouse ? 4 : 40);
    if (isStray) event.stopImmediatePropagation();
    // Whoever taps three times means the same thing each time.
    if (isStray && !isMouse) last.at = at;
    else last = { x, y, at, isMouse, thing, isOn };
  }

  function onMouse(event: MouseEvent): void {
    // The browser knows which clicks of a mouse are double.
    if (event.type === 'mousedown') isStray = last.isMouse ? isOther && event.detail > 1 : isStray || isGone();
    // A click without a pointer (`detail` is 0) comes from a key or from code.
    if (!isStray || !event.detail) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  }

  addEventListener('pointerdown', onPress, options);
  // A finger that scrolls has pressed nothing.
  addEventListener('pointercancel', () => void (last.at = -Infinity), options);
  // The sheet under a finger still follows it: `kvclick` and the browser's click heed `preventDefault`.
  addEventListener('touchend', (event) => isStray && event.preventDefault(), options);
  for (const type of ['mousedown', 'mouseup', 'click'] as const) addEventListener(type, onMouse, options);
  return () => listeners.abort();
}
