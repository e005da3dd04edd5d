import type { EventArgs, RaisableEvent } from '~/vocabulary/eventTable';
import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';

const HOLD_MS = 400;
const DOUBLE_TAP_MS = 1000;
const DOUBLE_TAP_PX = 10;
/** The movement that is ignored, because a finger at rest trembles. */
const MOVE_PX = 2;
/** How far a finger or a pen slips while it taps. */
const SLIP_PX = 8;

const GESTURE_AREA = 'can-click-area';
const FOREIGN_AREA = 'do-not-process-canvas-click';

const { mouse } = EngineEvents;

interface Pointer {
  x: number;
  y: number;
  target: EventTarget | null;
  isPen: boolean;
}

interface Tap {
  x: number;
  y: number;
  at: number;
}

const hasClass = (target: EventTarget | null, name: string) =>
  target instanceof Element && target.classList.contains(name);

/** Turns the browser's pointer events on the engine's element into gestures, and keeps where the pointer is. */
export class PointerInput {
  /** The pointer's position relative to the element's corner, in pixels. */
  x = 0;
  y = 0;
  /** The point of the plan under the pointer. */
  ox = 0;
  oy = 0;
  /** A press on the picture has not been released yet. */
  down = false;
  /** The current press has moved further than a resting finger trembles. It may still be a tap. */
  hasMoved = false;
  /** The current press is no tap: it has moved further than a hand slips, or moves with several fingers. */
  isDrag = false;
  fingers = 0;
  /** The distance between the first two fingers. */
  distance = 0;
  /** 1 zooms in, -1 zooms out. */
  vector = 0;
  tapStartX = 0;
  tapStartY = 0;
  /** Where the pointer last was while its press could still be a tap. A pan begins there, or the picture would jump. */
  dragStart = { x: 0, y: 0 };
  /** The last event came from a finger or a pen. */
  isTouch = false;
  containerLeft = 0;
  containerTop = 0;

  private readonly pointers = new Map<number, Pointer>();
  /** The palm and fingers that touch the screen while a pen draws, until they are lifted. */
  private readonly palms = new Set<number>();
  private isPinching = false;
  private pinchDistance = 0;
  private lastTap: Tap | undefined;
  private holdTimer = 0;
  private listeners: AbortController | undefined;

  constructor(private readonly engine: Engine) {}

  start(): void {
    this.listeners = new AbortController();
    const { signal } = this.listeners;
    const base = this.engine.dom.getBaseElement();
    const on = (type: string, listener: (event: PointerEvent) => void) =>
      base.addEventListener(type, (event) => listener(event as PointerEvent), { signal, passive: false });
    on('pointerdown', (event) => this.press(event));
    on('pointermove', (event) => this.move(event));
    // Otherwise a fast drag ends in an invisible fling, and the browser swallows the next tap to stop it.
    on('touchmove', (event) => this.down && event.cancelable && event.preventDefault());
    on('pointerup', (event) => this.release(event));
    on('pointercancel', (event) => this.release(event));
    on('pointerleave', (event) => {
      this.release(event);
      if (event.pointerType === 'mouse') this.raise(mouse.leave, event);
    });
  }

  stop(): void {
    this.listeners?.abort();
    this.listeners = undefined;
    clearTimeout(this.holdTimer);
    this.pointers.clear();
    this.palms.clear();
    this.lastTap = undefined;
    this.down = this.hasMoved = this.isPinching = false;
    this.x = this.y = this.vector = this.fingers = this.distance = 0;
  }

  /** Puts the pointer at a point of the window. */
  place(clientX: number, clientY: number): void {
    this.x = clientX - this.containerLeft;
    this.y = clientY - this.containerTop;
    this.engine.canvas.updateMouseOffsetPos();
  }

  measureContainer(): void {
    const { left, top } = this.engine.dom.getBaseElement().getBoundingClientRect();
    this.containerLeft = left;
    this.containerTop = top;
  }

  private press(event: PointerEvent): void {
    this.isTouch = event.pointerType !== 'mouse';
    if (hasClass(event.target, FOREIGN_AREA)) return;
    // A palm may have been lifted outside the plan, and a mouse keeps its id.
    this.palms.delete(event.pointerId);
    const isPen = event.pointerType === 'pen';
    if (isPen) this.dropPalms(event);
    else if ([...this.pointers.values()].some((pointer) => pointer.isPen)) {
      this.palms.add(event.pointerId);
      event.preventDefault();
      return;
    }
    this.measureContainer();
    const isNew = !this.pointers.has(event.pointerId);
    this.pointers.set(event.pointerId, { x: event.clientX, y: event.clientY, target: event.target, isPen });
    event.preventDefault();
    this.takeFocusAway();
    if (!this.isOneGesture()) {
      this.pointers.clear();
      this.endGesture(event);
      return;
    }
    this.follow(event);
    if (isNew && hasClass(event.target, GESTURE_AREA)) this.beginTap(event);
    this.raise(mouse.down, event);
  }

  private dropPalms(event: PointerEvent): void {
    const touching = [...this.pointers].filter(([, { isPen }]) => !isPen);
    if (!touching.length) return;
    for (const [id] of touching) this.palms.add(id);
    // Counts as a second finger, or a tool would take the end of the palm's press for a dot or a pin.
    if (this.down) this.raise(mouse.fingersChanged, this.fingers++);
    this.pointers.clear();
    this.endGesture(event);
  }

  /** A press with `preventDefault` would leave the focus, and so the keyboard, in a field beside the plan. */
  private takeFocusAway(): void {
    const focused = document.activeElement;
    if (focused instanceof HTMLElement && !this.engine.dom.getBaseElement().contains(focused)) focused.blur();
  }

  /** True if all fingers are on the same element. The picture and its background count as one. */
  private isOneGesture(): boolean {
    const [first, ...others] = [...this.pointers.values()].map(({ target }) => target);
    return others.every(
      (target) => target === first || (hasClass(target, GESTURE_AREA) && hasClass(first!, GESTURE_AREA)),
    );
  }

  private beginTap(event: PointerEvent): void {
    clearTimeout(this.holdTimer);
    this.hasMoved = false;
    this.distance = this.pinchDistance = this.measureDistance();
    if (this.down) {
      // The pinch is measured from here, not from the first move.
      this.countFingers();
      this.lastTap = undefined;
      return;
    }
    this.down = true;
    this.isDrag = false;
    this.countFingers();
    this.tapStartX = this.x;
    this.tapStartY = this.y;
    this.dragStart = { x: this.x, y: this.y };
    this.raise(mouse.tapstart, event);
    this.holdTimer = window.setTimeout(() => this.raise(mouse.hold), HOLD_MS);
    this.findDoubleTap(Date.now());
  }

  private findDoubleTap(at: number): void {
    const { x, y, lastTap } = this;
    const isDouble =
      lastTap &&
      at - lastTap.at < DOUBLE_TAP_MS &&
      Math.abs(x - lastTap.x) <= DOUBLE_TAP_PX &&
      Math.abs(y - lastTap.y) <= DOUBLE_TAP_PX;
    this.lastTap = isDouble ? undefined : { x, y, at };
    if (isDouble) this.raise(mouse.dblTap);
  }

  private move(event: PointerEvent): void {
    if (this.palms.has(event.pointerId)) return event.preventDefault();
    this.isTouch = event.pointerType !== 'mouse';
    const pointer = this.pointers.get(event.pointerId);
    if (pointer) Object.assign(pointer, { x: event.clientX, y: event.clientY });
    else if (!this.pointers.size) this.measureContainer();
    this.follow(event);
    if (pointer && this.down && (this.hasMoved || this.isBeyondTremble())) this.moveGesture(event);
    this.raise(mouse.move, event);
    event.preventDefault();
  }

  private isBeyondTremble(): boolean {
    return this.getSlip() > MOVE_PX || Math.abs(this.measureDistance() - this.pinchDistance) > MOVE_PX;
  }

  private getSlip(): number {
    return Math.max(Math.abs(this.x - this.tapStartX), Math.abs(this.y - this.tapStartY));
  }

  private moveGesture(event: PointerEvent): void {
    clearTimeout(this.holdTimer);
    this.hasMoved = true;
    this.distance = this.measureDistance();
    this.countFingers();
    this.isDrag ||= this.fingers > 1 || this.getSlip() > (this.isTouch ? SLIP_PX : MOVE_PX);
    if (!this.isDrag) {
      this.dragStart = { x: this.x, y: this.y };
      return;
    }
    this.lastTap = undefined;
    if (this.fingers === 2) this.pinch(event);
    else this.stopPinch(event);
    this.raise(mouse.tapmove, event);
  }

  private pinch(event: PointerEvent): void {
    if (!this.isPinching) {
      this.isPinching = true;
      this.raise(mouse.pitchstart, event);
    }
    this.vector = Math.sign(this.distance - this.pinchDistance);
    this.pinchDistance = this.distance;
    this.raise(mouse.pitch, event);
    if (this.vector) this.raise(this.vector > 0 ? mouse.pitchin : mouse.pitchout, event);
  }

  private stopPinch(event: PointerEvent): void {
    this.pinchDistance = 0;
    if (!this.isPinching) return;
    this.isPinching = false;
    this.raise(mouse.pitchstop, event);
  }

  private release(event: PointerEvent): void {
    event.preventDefault();
    if (this.palms.has(event.pointerId)) {
      if (event.type !== 'pointerleave') this.palms.delete(event.pointerId);
      return;
    }
    const isFirst = this.pointers.keys().next().value === event.pointerId;
    const isKnown = this.pointers.delete(event.pointerId);
    // The gesture ends when the first finger is lifted: the others don't take over.
    if (isFirst) this.pointers.clear();
    this.countFingers();
    if (this.down) clearTimeout(this.holdTimer);
    if (this.down && !this.pointers.size) this.endGesture(event);
    if (isKnown && event.type !== 'pointerleave') this.raise(mouse.up, event);
  }

  private endGesture(event: PointerEvent): void {
    if (!this.down) return;
    clearTimeout(this.holdTimer);
    this.measureContainer();
    this.down = false;
    this.fingers = 0;
    this.stopPinch(event);
    this.raise(mouse.tapend, event);
    this.distance = 0;
    this.hasMoved = false;
  }

  /** Tracks the first finger, or the hovering pointer if nothing is pressed. */
  private follow(event: PointerEvent): void {
    const { x, y } = this.pointers.values().next().value ?? { x: event.clientX, y: event.clientY };
    this.x = Math.floor(x - this.containerLeft);
    this.y = Math.floor(y - this.containerTop);
    this.engine.canvas.updateMouseOffsetPos();
  }

  private measureDistance(): number {
    const [first, second] = this.pointers.values();
    return first && second ? Math.hypot(first.x - second.x, first.y - second.y) : 0;
  }

  private countFingers(): void {
    const before = this.fingers;
    this.fingers = this.pointers.size;
    if (before !== this.fingers) this.raise(mouse.fingersChanged, before);
  }

  private raise<Args extends EventArgs>(event: RaisableEvent<Args>, ...args: NoInfer<Args>): void {
    this.engine.bus.trig<Args>(event, ...args);
  }
}
