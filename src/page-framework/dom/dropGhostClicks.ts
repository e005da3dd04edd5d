import { kvclick } from './kvclick';

/** The longest delay between a touch and the click that the browser sends for it. */
const LATEST_MS = 700;
/** The longest pause within a double tap. */
const DOUBLE_TAP_MS = 500;
/** The farthest that its taps lie apart. Whoever quickly taps elsewhere means what lies there. */
const DOUBLE_TAP_PX = 40;
/** How long people wait at most before they tap once more, since a slow phone shows nothing yet. */
const IMPATIENT_MS = 2000;
/** A tap that is heard so late was made while the phone was drawing, on what was there before. */
const UNSEEN_MS = 300;

/** The page or dialog that an element belongs to. */
const layerOf = (target: EventTarget | null) => (target as Element | null)?.closest('body > *') ?? null;

/**
 * After a touch the browser sends a mouse click to whatever lies under the finger by then. A dialog that the touch itself has
 * opened must not be pressed by it. Nor must the second tap of a double tap press a dialog or menu that the first has opened, or
 * what lay below one that it has closed.
 */
export function dropGhostClicks(
  target: Pick<Window, 'addEventListener'> = window,
  taps: Pick<typeof kvclick, 'imPrevent'> = kvclick,
): void {
  let touched: Element | null = null;
  let touchedAt = -Infinity;
  let [x, y] = [0, 0];
  let isGhost = false;

  const isSecondTap = ({ target, timeStamp, changedTouches: [finger] }: TouchEvent) => {
    const isUnseen = performance.now() - timeStamp > UNSEEN_MS;
    return (
      layerOf(target) !== touched &&
      timeStamp - touchedAt < (isUnseen ? IMPATIENT_MS : DOUBLE_TAP_MS) &&
      Math.hypot(finger!.clientX - x, finger!.clientY - y) < DOUBLE_TAP_PX
    );
  };

  const noteTouch = (event: TouchEvent) => {
    if (event.type === 'touchstart') {
      if (isSecondTap(event)) taps.imPrevent();
      else touched = layerOf(event.target);
      ({ clientX: x, clientY: y } = event.changedTouches[0]!);
    }
    touchedAt = event.timeStamp;
  };
  const drop = (event: MouseEvent) => {
    if (event.type === 'mousedown') {
      isGhost = event.timeStamp - touchedAt < LATEST_MS && layerOf(event.target) !== touched;
    }
    if (!isGhost) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    if (event.type === 'click') isGhost = false;
  };

  for (const type of ['touchstart', 'touchend'] as const) {
    target.addEventListener(type, noteTouch, { capture: true, passive: true });
  }
  for (const type of ['mousedown', 'mouseup', 'click'] as const) target.addEventListener(type, drop, { capture: true });
}
