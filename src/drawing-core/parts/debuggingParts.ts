import { BasePartClass } from './BasePartClass';
import type { PartData, Point } from './FigureData';

const NEAR_PX = 10;
const [FIRST_COLOR, COLORS] = [256, 744];

/** A rectangle on the screen that turns black when the pointer is near its corner. */
class RectClass extends BasePartClass<PartData & Point & { w: number; h: number }> {
  mousehere = false;

  update(): void {
    const { mouse } = this.engine;
    this.mousehere = Math.abs(mouse.x - this.figure.x) < NEAR_PX && Math.abs(mouse.y - this.figure.y) < NEAR_PX;
    this.draw();
  }

  override predraw(): boolean {
    this.draw();
    return true;
  }

  override draw(): void {
    const { ctx } = this.engine.canvas;
    const { x, y, w, h } = this.figure;
    ctx.fillStyle = this.mousehere ? '#000000' : '#888888';
    ctx.fillRect(x, y, w, h);
  }
}

/** A polygon with its id written on it, each in the next color. */
class ShapeClass extends BasePartClass<PartData & { points: Point[] }> {
  private static count = 0;

  override init(): void {
    const color = FIRST_COLOR + (++ShapeClass.count % COLORS);
    this.drawParams = { ...this.drawParams, filled: true, fillStyle: `#${color.toString(16)}` };
    this.initBoundingBox(this.figure.points);
  }

  override draw(): void {
    const ctx = this.engine.canvas.buffCtx;
    const { points } = this.figure;
    ctx.beginPath();
    for (const { x, y } of points) ctx.lineTo(x, y);
    ctx.fillStyle = this.drawParams.fillStyle!;
    ctx.fill();
    ctx.fillStyle = '#fff';
    if (points[0]) ctx.fillText(this.getId(), points[0].x, points[0].y);
  }
}

/** For trying the engine out; the app makes none of them. */
export const debuggingParts = { rect: RectClass, shape: ShapeClass };
