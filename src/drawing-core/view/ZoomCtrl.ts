import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import type { Point } from '../parts/FigureData';

const LATE_FIT = '.late-fit';

/** Moves the view other than by gestures. The caller must request a drawing afterwards. */
export class ZoomCtrl {
  constructor(protected readonly engine: Engine) {}

  stop(): void {
    this.engine.bus.off(LATE_FIT);
  }

  /** Zooms about the middle of the view. */
  zoom(value = this.engine.scale.getNewValue()): void {
    const { canvas } = this.engine;
    const { x, y } = this.getMiddle();
    this.centre(canvas.getTransformedPoint(x, y), value);
  }

  setZoom(percent: number): void {
    this.zoom(percent / 100);
  }

  setOffset(x: number, y: number): void {
    this.engine.gesture.setOffset(x, y);
  }

  /** Brings a point of the plan to the middle of the view. */
  centre(point: Point, zoom: number): void {
    const { x, y } = this.getMiddle();
    this.engine.gesture.show(zoom, point.x - x / zoom, point.y - y / zoom);
    this.engine.bus.trig(EngineEvents.scale.onZoomExtend);
  }

  /** Shows the whole model, also when that takes a zoom beyond the limits. */
  fitToScreen(): void {
    const { bus, canvas, drawing, scale, offset } = this.engine;
    bus.off(LATE_FIT);
    // The engine was started in a hidden element.
    if (!offset.width) {
      bus.one(EngineEvents.offset.resize, LATE_FIT, () => {
        this.fitToScreen();
        drawing.draw();
      });
      return;
    }
    const { minx, miny, w, h } = canvas.getModelBox();
    const zoom = scale.calcMinScale(offset.width, offset.height, w, h);
    if (zoom > 0 && Number.isFinite(zoom)) this.centre({ x: minx + w / 2, y: miny + h / 2 }, zoom);
  }

  protected getMiddle(): Point {
    const { width, height } = this.engine.offset;
    return { x: Math.floor(width / 2), y: Math.floor(height / 2) };
  }
}
