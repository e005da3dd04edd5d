import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';

const BURST_END_MS = 400;

const { wheelstart, wheel, wheelstop } = EngineEvents.mouse;

/** Gathers the notches of the wheel into bursts. */
export class WheelInput {
  private endTimer = 0;
  private isZooming = false;
  /** With Shift the wheel scrolls sideways and gives no zoom direction, so the rest of such a burst is ignored. */
  private isShifted = false;
  private listeners: AbortController | undefined;

  constructor(private readonly engine: Engine) {}

  start(): void {
    this.listeners = new AbortController();
    const base = this.engine.dom.getBaseElement();
    base.addEventListener('wheel', (event) => this.turn(event), { signal: this.listeners.signal, passive: false });
  }

  stop(): void {
    this.listeners?.abort();
    this.listeners = undefined;
    clearTimeout(this.endTimer);
    this.isZooming = this.isShifted = false;
  }

  private turn(event: WheelEvent): void {
    const { bus, mouse } = this.engine;
    event.preventDefault();
    mouse.vector = event.deltaY > 0 ? -1 : 1;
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
