/** The longest pause within a double press. */
const DOUBLE_MS = 500;
/** Each is one thing, whatever part of it is hit. */
const WHOLE = 'a, button, label, [role=button], .fenpoint-container';

function findThing(x: number, y: number): Element | null {
  const part = document.elementFromPoint(x, y);
  return part?.closest(WHOLE) ?? part;
}

function readPress({ clientX: x, clientY: y, timeStamp: at, pointerType }: PointerEvent) {
  const thing = findThing(x, y);
  return { x, y, at, until: at + DOUBLE_MS, isMouse: pointerType === 'mouse', thing, isOn: thing?.ariaPressed };
}

/**
 * Drops the second press of a double one if the first has opened, uncovered or moved something there. So too the click
 * that the browser sends after a touch.
 */
export function dropStrayPresses(): () => void {
  const listeners = new AbortController();
  const options = { capture: true, signal: listeners.signal };
  let last = readPress(new PointerEvent('pointerdown'));
  /** The press hits what has taken the place of what the one before has hit. */
  let isOther = false;
  let isStray = false;

  const isGone = () => findThing(last.x, last.y) !== last.thing;

  function onPress(event: PointerEvent): void {
    const press = readPress(event);
    const { x, y, at, isMouse } = press;
    // A button that has been switched on is not what it was.
    isOther = press.thing === last.thing ? press.isOn !== last.isOn : isGone();
    isStray = isOther && at < last.until && Math.hypot(x - last.x, y - last.y) < (isMouse ? 4 : 30);
    if (isStray) event.stopImmediatePropagation();
    // A third quick tap means the same thing, too. Whoever goes on tapping means what he sees by now.
    if (isStray && !isMouse) last.until = Math.min(press.until, last.at + 2 * DOUBLE_MS);
    else last = press;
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
  addEventListener('pointercancel', () => void (last.until = 0), options);
  // The sheet under a finger still follows it: `kvclick` and the browser's click heed `preventDefault`.
  addEventListener('touchend', (event) => isStray && event.preventDefault(), options);
  for (const type of ['mousedown', 'mouseup', 'click'] as const) addEventListener(type, onMouse, options);
  return () => listeners.abort();
}
