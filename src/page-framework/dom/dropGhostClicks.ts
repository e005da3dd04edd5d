/** The longest delay between a touch and the click that the browser sends for it. */
const LATEST_MS = 700;

/** The page or dialog that an element belongs to. */
const layerOf = (target: EventTarget | null) => (target as Element | null)?.closest('body > *') ?? null;

/**
 * After a touch the browser sends a mouse click to whatever lies under the finger by then. A dialog that the touch itself has
 * opened must not be pressed by it.
 */
export function dropGhostClicks(target: Pick<Window, 'addEventListener'> = window): void {
  let touched: Element | null = null;
  let touchedAt = -Infinity;
  let isGhost = false;

  const noteTouch = (event: TouchEvent) => {
    if (event.type === 'touchstart') touched = layerOf(event.target);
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
