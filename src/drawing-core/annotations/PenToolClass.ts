import type { ShapePoints } from './AnnotationShape';
import { annotationShapes } from './annotationShapes';
import { ShapeToolClass } from './ShapeToolClass';

/** The freehand drawing tool. */
export class PenToolClass extends ShapeToolClass {
  protected readonly shape = annotationShapes.pen;

  override onMouseStart(): void {
    super.onMouseStart();
    this.points.length = 1;
  }

  override onMouseMove(): void {
    const [last, point] = [this.points.at(-1)!, this.getPointer()];
    if (point.x !== last.x || point.y !== last.y) this.points.push(point);
  }

  /** Once a frame, however many moves came in it. */
  override onToolDrawing(): void {
    this.preview(this.engine.area.clear().ctx, this.points as unknown as ShapePoints);
  }

  /** Letters have dots and short strokes. */
  protected override isTap(): boolean {
    return false;
  }
}
