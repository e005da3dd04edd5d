import type { AnnotationShape, ShapePoints } from './AnnotationShape';
import { AnnoBaseClass } from './AnnoBaseClass';

/** Draws a shape between the point of the press and the pointer, with a preview while dragging. */
export abstract class ShapeToolClass extends AnnoBaseClass {
  protected abstract readonly shape: AnnotationShape;

  override onMouseStart(): void {
    super.onMouseStart();
    const point = this.getPointer();
    this.points = [point, { ...point }];
  }

  override onMouseMove(): void {
    // Cleared before `getPointer`, which draws the marker of a snapping tool.
    this.engine.area.clear();
    this.points[1] = this.getPointer();
    this.preview(this.engine.area.ctx, this.points as unknown as ShapePoints);
  }

  protected preview(ctx: CanvasRenderingContext2D, points: ShapePoints): void {
    // Set each time, because resizing a canvas resets its styles.
    this.engine.styles.want(ctx, 'lineWidth', 'strokeStyle');
    ctx.beginPath();
    this.shape.addPath(ctx, points);
    ctx.stroke();
  }
}
