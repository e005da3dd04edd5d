import { debounce } from '~/kernel/values/debounce';
import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';

const QUIET_MS = 100;

/** The size of the view, and the point of the plan in its top left corner. */
export class Offset {
  x = 0;
  y = 0;
  width = 0;
  height = 0;
  /** The canvases follow the size of the view. */
  resize = true;
  private observer: ResizeObserver | undefined;

  constructor(private readonly engine: Engine) {}

  start(): void {
    this.x = this.y = 0;
    this.measure();
    this.observer = new ResizeObserver(debounce(() => this.checkResize(), QUIET_MS));
    this.observer.observe(this.engine.dom.getHelperElement());
  }

  stop(): void {
    this.observer?.disconnect();
  }

  checkResize(): void {
    if (this.engine.isStopped() || !this.measure() || !this.resize) return;
    this.engine.bus.trig(EngineEvents.offset.resize);
  }

  disableResize(): void {
    this.resize = false;
  }

  enableResize(): void {
    this.resize = true;
    const { w, h } = this.engine.canvas;
    this.checkResize();
    const isMissed = w !== this.width || h !== this.height;
    if (isMissed && !this.engine.isStopped()) this.engine.bus.trig(EngineEvents.offset.resize);
  }

  update(x: number, y: number): void {
    this.x = x;
    this.y = y;
  }

  /** Returns true if the size has changed. A hidden view, which measures zero, keeps its last size. */
  private measure(): boolean {
    const { clientWidth, clientHeight } = this.engine.dom.getHelperElement();
    const { width, height } = this;
    this.width = clientWidth || width;
    this.height = clientHeight || height;
    return width !== this.width || height !== this.height;
  }
}
