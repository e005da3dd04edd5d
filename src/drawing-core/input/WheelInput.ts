import { findNotches } from '~/kernel/dom/findNotches';
import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';

const BURST_END_MS = 400;
/** How far the fingers spread for one notch, as a ratio. */
const PINCH_NOTCH = 1.05;

/** Only Safari has these events. */
type PinchEvent = MouseEvent & { readonly scale: number };

const { wheelstart, wheel, wheelstop } = EngineEvents.mouse;

/** Gathers the notches of the wheel into bursts. Pinches on a trackpad are notches, too. */
export class WheelInput {
  private endTimer = 0;
  private isZooming = false;
  /** With Shift the wheel scrolls sideways and gives no zoom direction, so the rest of such a burst is ignored. */
  private isShifted = false;
  /** The scale of a running pinch at its last notch. */
  private pinched = 1;
  private readonly isNotch = findNotches();
  private listeners: AbortController | undefined;

  constructor(private readonly engine: Engine) {}

  start(): void {
    this.listeners = new AbortController();
    const base = this.engine.dom.getBaseElement();
    const options = { signal: this.listeners.signal, passive: false };
    base.addEventListener('wheel', (event) => this.roll(event), options);
    for (const name of ['gesturestart', 'gesturechange', 'gestureend']) {
      base.addEventListener(name, (event) => this.pinch(event as PinchEvent), options);
    }
  }

  stop(): void {
    this.listeners?.abort();
    this.listeners = undefined;
    clearTimeout(this.endTimer);
    this.isZooming = this.isShifted = false;
  }

  private roll(event: WheelEvent): void {
    event.preventDefault();
    if (this.isNotch(event)) this.turn(event, event.deltaY > 0 ? -1 : 1);
  }

  /** Safari would zoom the whole page. Other browsers report a pinch on a trackpad as turns of the wheel. */
  private pinch(event: PinchEvent): void {
    event.preventDefault();
    if (event.type === 'gesturestart') this.pinched = 1;
    const ratio = event.scale / this.pinched;
    // On a touch screen the fingers themselves are followed.
    if (this.engine.mouse.fingers || Math.max(ratio, 1 / ratio) < PINCH_NOTCH) return;
    this.pinched = event.scale;
    this.turn(event, ratio > 1 ? 1 : -1);
  }

  private turn(event: MouseEvent, vector: 1 | -1): void {
    const { bus, mouse } = this.engine;
    mouse.vector = vector;
    mouse.measureContainer();
    mouse.place(event.clientX, event.clientY);
    clearTimeout(this.endTimer);
    this.endTimer = window.setTimeout(() => this.endBurst(), BURST_END_MS);
    this.isShifted ||= event.shiftKey;
    if (this.isShifted) return;
    if (!this.isZooming) {
      this.isZooming = true;
      bus.trig(wheelstart, event);
    }
    bus.trig(wheel, event);
  }

  private endBurst(): void {
    const { isZooming } = this;
    this.isZooming = this.isShifted = false;
    if (isZooming) this.engine.bus.trig(wheelstop);
  }
}
