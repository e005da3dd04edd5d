import { findNotches } from '~/kernel/dom/findNotches';

interface Point {
  x: number;
  y: number;
}

const LARGEST = 10;
const WHEEL_STEP = 0.1;

const limit = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most);
const middleOf = ([a, b]: Point[]): Point => ({ x: (a!.x + b!.x) / 2, y: (a!.y + b!.y) / 2 });
const distanceOf = ([a, b]: Point[]) => Math.hypot(a!.x - b!.x, a!.y - b!.y);

/**
 * Keeps an element over its frame: one that is smaller stays in its place, a larger one covers the frame. `start` is
 * its edge before the transform, from the frame's; sizes are those on the screen.
 */
function keepInFrame(shift: number, start: number, size: number, scale: number, frame: number): number {
  const shown = size * scale;
  if (shown <= frame) return (size - shown) / 2;
  return limit(shift, frame - start - shown, -start);
}

/** Lets the user pan and zoom an element inside the frame that clips it, with mouse, wheel and fingers. */
export class ZoomImage {
  private scale = 1;
  private shift: Point = { x: 0, y: 0 };
  private readonly pointers = new Map<number, Point>();
  private dragging: AbortController | undefined;
  private readonly isNotch = findNotches();

  constructor(
    private readonly element: HTMLElement,
    private readonly frame: HTMLElement,
  ) {
    element.style.transformOrigin = '0 0';
  }

  startDrag(): void {
    if (this.dragging) return;
    const { signal } = (this.dragging = new AbortController());
    const { frame, pointers } = this;
    const release = ({ pointerId }: PointerEvent) => void pointers.delete(pointerId);
    frame.addEventListener(
      'pointerdown',
      (event) => {
        // Links and buttons over the picture need their own click.
        if ((event.target as Element).closest('a, button')) return;
        frame.setPointerCapture(event.pointerId);
        pointers.set(event.pointerId, event);
      },
      { signal },
    );
    frame.addEventListener('pointermove', (event) => this.follow(event), { signal });
    frame.addEventListener('pointerup', release, { signal });
    frame.addEventListener('pointercancel', release, { signal });
    frame.addEventListener('wheel', (event) => this.onWheel(event), { signal, passive: false });
  }

  stopDrag(): void {
    this.dragging?.abort();
    this.dragging = undefined;
    this.pointers.clear();
  }

  /** After a change of sizes: the part that the user looks at stays in view. */
  fit(): void {
    this.move(0, 0);
  }

  /** Back to the whole picture. */
  reset(): void {
    this.zoomTo(1, { x: 0, y: 0 });
  }

  private onWheel(event: WheelEvent): void {
    event.preventDefault();
    if (this.isNotch(event)) this.zoomTo(this.scale - Math.sign(event.deltaY) * WHEEL_STEP, event);
  }

  private follow(event: PointerEvent): void {
    if (!this.pointers.has(event.pointerId)) return;
    const before = [...this.pointers.values()];
    this.pointers.set(event.pointerId, event);
    const now = [...this.pointers.values()];
    if (now.length === 1) return this.move(now[0]!.x - before[0]!.x, now[0]!.y - before[0]!.y);
    const [from, to] = [middleOf(before), middleOf(now)];
    this.move(to.x - from.x, to.y - from.y);
    // Two fingers on one spot have no distance to compare with.
    if (distanceOf(before)) this.zoomTo((this.scale * distanceOf(now)) / distanceOf(before), to);
  }

  private zoomTo(wanted: number, { x, y }: Point): void {
    const scale = limit(wanted, 1, LARGEST);
    const { left, top } = this.element.getBoundingClientRect();
    const growth = scale / this.scale - 1;
    this.scale = scale;
    // What lies under the pointer stays there.
    this.move((left - x) * growth, (top - y) * growth);
  }

  private move(across: number, down: number): void {
    const { element, frame, scale, shift } = this;
    const [box, place] = [element.getBoundingClientRect(), frame.getBoundingClientRect()];
    // The sizes and edges before the transform. `offsetWidth` is rounded, which is fine for a limit.
    const [left, top] = [box.left - shift.x - place.left, box.top - shift.y - place.top];
    this.shift = {
      x: keepInFrame(shift.x + across, left, element.offsetWidth, scale, place.width),
      y: keepInFrame(shift.y + down, top, element.offsetHeight, scale, place.height),
    };
    element.style.transform = `translate(${this.shift.x}px, ${this.shift.y}px) scale(${scale})`;
  }
}
