import type { AnnotationShape, ShapePoints } from './AnnotationShape';
import { AnnoBaseClass } from './AnnoBaseClass';

/** Draws a shape between the press and the pointer, and shows it meanwhile. */
export abstract class ShapeToolClass extends AnnoBaseClass {
  protected abstract readonly shape: AnnotationShape;

  override onMouseStart(): void {
    super.onMouseStart();
    const point = this.getPointer();
    this.points = [point, { ...point }];
  }

  override onMouseMove(): void {
    // First: a tool that snaps marks the point that it finds.
    this.engine.area.clear();
    this.points[1] = this.getPointer();
    this.preview(this.engine.area.ctx, this.points as unknown as ShapePoints);
  }

  protected preview(ctx: CanvasRenderingContext2D, points: ShapePoints): void {
    // Each time: a view that changes its size forgets them.
    this.engine.styles.want(ctx, 'lineWidth', 'strokeStyle');
    ctx.beginPath();
    this.shape.addPath(ctx, points);
    ctx.stroke();
  }
}
