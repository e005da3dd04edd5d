import type { Elements } from './dom';

/** The position of a dragged element in its parent: in pixels, or in percent with the option `percent`. */
export interface DragRecord {
  px: number;
  py: number;
  /** How far it has been moved. */
  x: number;
  y: number;
  /** How far the pointer has gone. */
  dx: number;
  dy: number;
  /** The inner size of the parent at the press. */
  maxx: number;
  maxy: number;
  parentw: number;
  parenth: number;
}

/** A point of a track and the track's size. */
export interface DragPosition {
  x: number;
  y: number;
  w: number;
  h: number;
  custom?: boolean;
}

type OnDrag = (event: unknown, record: DragRecord) => void;

/** How far a finger slips that drags nothing, such as one that stops a rolling list. */
const SLIP_PX = 8;

export interface DragOptions {
  /** Elements move sideways only. */
  yAxis?: false;
  percent?: boolean;
  startx?: number;
  startxPercent?: number;
  minx?: number;
  minxPercent?: number;
  maxx?: number;
  maxxPercent?: number;
  onDragStart?: OnDrag;
  onDrag?: OnDrag;
  onDragStop?: OnDrag;
}

class Drag {
  private readonly listening = new AbortController();
  private readonly record: DragRecord = {
    ...{ px: 0, py: 0, x: 0, y: 0, dx: 0, dy: 0 },
    ...{ maxx: 0, maxy: 0, parentw: 0, parenth: 0 },
  };
  private pressedAt?: { x: number; y: number };
  private hasMoved = false;
  /** The element's place in its parent at the press. */
  private left = 0;
  private readonly touchAction: string;

  constructor(
    private readonly element: HTMLElement,
    private readonly options: DragOptions,
  ) {
    const { startx, startxPercent } = options;
    if (startxPercent !== undefined) element.style.left = `${startxPercent}%`;
    else if (startx !== undefined) element.style.left = `${startx}px`;
    this.touchAction = element.style.touchAction;
    // The browser reports sideways drags. A thumb that scrolls a list often begins on an element, and must not move it.
    element.style.touchAction = 'pan-y';

    const follow = (events: readonly string[], react: (event: PointerEvent) => void) => {
      for (const name of events) {
        element.addEventListener(name, react as (event: Event) => void, { signal: this.listening.signal });
      }
    };
    follow(['pointerdown'], (event) => this.onPress(event));
    follow(['pointermove'], (event) => this.onMove(event));
    follow(['pointerup', 'pointercancel'], (event) => this.onRelease(event));
  }

  end(): void {
    this.listening.abort();
    this.element.style.touchAction = this.touchAction;
  }

  setPos(position?: DragPosition | JQuery.TriggeredEvent): void {
    if (!position) return this.drop(position, 0, 0);
    if ('w' in position) return this.drop(position, position.x, position.w);
    const track = position.target as HTMLElement;
    const { posEx = position.clientX ?? 0 } = position as { posEx?: number };
    this.drop(position, posEx - track.getBoundingClientRect().left, track.clientWidth);
  }

  private get parent(): HTMLElement {
    return this.element.parentElement!;
  }

  private onPress(event: PointerEvent): void {
    if (event.target !== this.element || this.pressedAt || event.button !== 0) return;
    const { width, height, left } = this.parent.getBoundingClientRect();
    this.element.setPointerCapture(event.pointerId);
    this.pressedAt = { x: event.clientX, y: event.clientY };
    this.hasMoved = event.pointerType === 'mouse';
    this.left = this.element.getBoundingClientRect().left - left;
    const { clientWidth: maxx, clientHeight: maxy } = this.parent;
    Object.assign(this.record, { dx: 0, dy: 0, x: 0, y: 0, maxx, maxy, parentw: width, parenth: height });
    this.options.onDragStart?.(event, this.record);
    event.preventDefault();
  }

  private onMove(event: PointerEvent): void {
    if (!this.pressedAt) return;
    this.hasMoved ||= Math.abs(event.clientX - this.pressedAt.x) > SLIP_PX;
    if (!this.hasMoved) return;
    const { record } = this;
    const [least, most] = this.bounds();
    const left = Math.max(least, Math.min(most, this.left + event.clientX - this.pressedAt.x));
    record.x = record.dx = left - this.left;
    record.dy = event.clientY - this.pressedAt.y;
    record.px = this.options.percent ? (100 * left) / (record.parentw || 1) : left;
    this.element.style.transform = `translateX(${record.x}px)`;
    this.options.onDrag?.(event, record);
  }

  private onRelease(event: PointerEvent): void {
    if (!this.pressedAt) return;
    this.pressedAt = undefined;
    this.element.style.transform = '';
    this.drop(event, this.left + this.record.x, this.record.parentw);
  }

  private bounds(): [least: number, most: number] {
    const { minx = -Infinity, minxPercent, maxx = this.record.maxx, maxxPercent } = this.options;
    const ofParent = (percent: number) => (percent * this.record.parentw) / 100;
    return [
      minxPercent === undefined ? minx : ofParent(minxPercent),
      maxxPercent === undefined ? maxx : ofParent(maxxPercent),
    ];
  }

  private drop(event: unknown, left: number, width: number): void {
    const { percent, onDragStop } = this.options;
    this.record.px = percent ? (width ? (100 * left) / width : 0) : left;
    this.element.style.left = `${this.record.px}${percent ? '%' : 'px'}`;
    onDragStop?.(event, this.record);
  }
}

const drags = new WeakMap<HTMLElement, Drag>();

/**
 * Lets an element be dragged sideways inside its parent, by finger or mouse. "setPos" moves it to a point of its track,
 * or to the start, and reports it as dropped.
 */
export function kvdnd(elements: Elements, options: DragOptions): void;
export function kvdnd(elements: Elements, command: 'setPos', position?: DragPosition | JQuery.TriggeredEvent): void;
export function kvdnd(elements: Elements, command: 'destroy'): void;
export function kvdnd(
  elements: Elements,
  action: DragOptions | 'setPos' | 'destroy',
  position?: DragPosition | JQuery.TriggeredEvent,
): void {
  for (const element of elements.get()) {
    const drag = drags.get(element);
    if (action === 'setPos') drag?.setPos(position);
    else if (action === 'destroy') {
      drag?.end();
      drags.delete(element);
    } else if (!drag) drags.set(element, new Drag(element, action));
  }
}
