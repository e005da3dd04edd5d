import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import { floorTo2 } from './floorTo2';

/** The fraction of the zoom by which one notch of the wheel changes it. */
const WHEEL_STEP = 0.1;

/** The zoom: screen pixels per unit of the plan. */
export class Scale {
  val = 1;
  readonly min = 0.1;
  readonly max = 100;
  /** One pixel in units of the plan, at most 1. Below `min`, lines keep their width, or they would vanish. */
  lineWidth = 1;
  readonly floorVal = floorTo2;
  /** The line width for drawing in screen pixels instead of plan units. */
  readonly defLineWidth = 1;
  /** Finger distance and zoom when the number of fingers last changed. */
  private pinch = { distance: 1, zoom: 1 };

  constructor(private readonly engine: Engine) {}

  start(): void {
    this.engine.bus.on(EngineEvents.mouse.fingersChanged, '.scale', () => {
      this.pinch = { distance: this.engine.mouse.distance, zoom: this.val };
    });
  }

  stop(): void {
    this.engine.bus.off('.scale');
    this.setScale(1);
  }

  /** The zoom at which a model fits a view. */
  calcMinScale(width: number, height: number, modelWidth: number, modelHeight: number): number {
    if (!modelWidth && !modelHeight) return 0;
    const zoom = Math.min(width / modelWidth, height / modelHeight);
    return floorTo2(zoom) || zoom;
  }

  setScale(value: number): void {
    this.val = value;
    // A canvas ignores the width 0.
    const pixel = Math.round(100 / value) / 100 || 1 / value;
    this.lineWidth = Math.min(Math.max(1, this.min / value), pixel);
    this.announce();
  }

  getPercentValue(): number {
    const percent = Number((this.val * 100).toPrecision(14));
    return Math.floor(percent) || Number(percent.toPrecision(1));
  }

  /** The zoom that the fingers or the last notch of the wheel ask for. */
  getNewValue(): number {
    const { fingers, distance, vector } = this.engine.mouse;
    if (fingers > 1) {
      if (!this.pinch.distance) this.pinch = { distance, zoom: this.val };
      // Not truncated to whole percents, or the plan would slip from under the fingers.
      return this.limit((distance / (this.pinch.distance || 1)) * this.pinch.zoom);
    }
    // From 10 % to 100 % the steps are equal. Below, they would be many times the zoom.
    const step = WHEEL_STEP * vector * (this.val > 1 ? this.val : Math.min(0.5, 5 * this.val));
    const zoom = this.val + step;
    return this.limit(zoom < this.min ? zoom : floorTo2(zoom));
  }

  /** A sheet may only fit beyond the limits. From there it must not jump, and the way back has to lead there again. */
  limit(value: number): number {
    const { canvas, offset } = this.engine;
    const { w, h } = canvas.getModelBox();
    const reached = [this.val, this.calcMinScale(offset.width, offset.height, w, h) || this.val];
    return Math.min(Math.max(this.max, ...reached), Math.max(value, Math.min(this.min, ...reached)));
  }

  private announce(): void {
    const indicator = this.engine.config.indicators?.scale;
    if (indicator) indicator.textContent = `${this.getPercentValue()} %`;
    this.engine.bus.trig(EngineEvents.scale.onUpdated);
  }
}
