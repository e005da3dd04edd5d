import type { Point } from '../parts/FigureData';
import { BaseItemToolClass } from './BaseItemToolClass';

/** A tool that drags a rectangle, for another purpose than a figure. */
export abstract class BandToolClass extends BaseItemToolClass {
  protected abstract readonly look: Pick<CanvasRenderingContext2D, 'fillStyle' | 'strokeStyle'>;

  override onMouseStart(): void {
    this.engine.editor.startDraw();
    this.points = [this.getPointer(), this.getPointer()];
  }

  override onMouseMove(): void {
    const { area, scale } = this.engine;
    const [start, end] = [this.points[0]!, this.getPointer()];
    const band = [start.x, start.y, end.x - start.x, end.y - start.y] as const;
    this.points = [start, end];
    const { ctx } = area.clear();
    Object.assign(ctx, this.look, { lineWidth: scale.lineWidth });
    ctx.fillRect(...band);
    ctx.strokeRect(...band);
  }

  override onMouseEnd(): void {
    this.engine.editor.stopDraw();
    // The last move may have come before the pointer reached this place.
    const [start, end] = [this.points[0]!, this.getPointer()];
    this.take(start, this.engine.mouse.isDrag ? end : start);
  }

  override createFigureData(): undefined {
    return undefined;
  }

  /** Uses the rectangle between two points of the screen. They are equal after a tap. */
  protected abstract take(start: Point, end: Point): void;
}
