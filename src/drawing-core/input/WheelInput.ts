import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';

const BURST_END_MS = 400;

const { wheelstart, wheel, wheelstop } = EngineEvents.mouse;

/** Gathers the notches of the wheel into bursts. */
export class WheelInput {
  private endTimer = 0;
  private listeners: AbortController | undefined;

  constructor(private readonly engine: Engine) {}

  start(): void {
    this.listeners = new AbortController();
    const base = this.engine.dom.getBaseElement();
    base.addEventListener('wheel', (event) => this.turn(event), { signal: this.listeners.signal, passive: false });
  }

  stop(): void {
    this.listeners?.abort();
    clearTimeout(this.endTimer);
    this.endTimer = 0;
  }

  private turn(event: WheelEvent): void {
    const { bus, mouse } = this.engine;
    event.preventDefault();
    mouse.vector = event.deltaY > 0 ? -1 : 1;
    mouse.measureContainer();
    mouse.place(event.clientX, event.clientY);
    if (!this.endTimer) bus.trig(wheelstart, event);
    bus.trig(wheel, event);
    clearTimeout(this.endTimer);
    this.endTimer = window.setTimeout(() => {
      this.endTimer = 0;
      bus.trig(wheelstop);
    }, BURST_END_MS);
  }
}
