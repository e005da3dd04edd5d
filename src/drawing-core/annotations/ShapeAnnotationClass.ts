import { clone } from '~/kernel/values/objects/clone';
import { type AnnotationData, FenpointAnnotationBaseClass } from '../parts/FenpointAnnotationBaseClass';
import type { Box } from '../parts/Box';
import type { DrawOptions } from '../parts/DrawOptions';
import type { AnnotationShape, ShapePoints } from './AnnotationShape';

export interface ShapeData extends AnnotationData {
  points: ShapePoints;
}

/** An annotation that is one stroked path. */
export abstract class ShapeAnnotationClass extends FenpointAnnotationBaseClass<ShapeData> {
  override init(figure: ShapeData): void {
    const shape = this.getShape();
    this.initAnnoDrawParams(figure);
    this.pointType = shape.pointType;
    this.initBoundingBox(shape.getHelpPoints?.(figure.points) ?? figure.points);
  }

  /** Includes the line, which hosts can make very wide. Its width in units of the drawing is at most `lineWidth`. */
  override getPaintBox(): Box {
    const { minx, miny, maxx, maxy, w, h } = super.getPaintBox();
    const reach = (this.drawParams.lineWidth || 1) / 2;
    return { minx: minx - reach, miny: miny - reach, maxx: maxx + reach, maxy: maxy + reach, w, h };
  }

  override draw(options: DrawOptions): void {
    const ctx = this.engine.canvas.buffCtx;
    this.setAnnoDrawStyles(options);
    ctx.beginPath();
    this.getShape().addPath(ctx, this.figure.points);
    this.fill(ctx, options);
    ctx.stroke();
  }

  /** A plain copy of the record, for hosts that store it. */
  getStruct(): Pick<ShapeData, 'points' | 'name' | 'id' | 'styles'> {
    const { points, name, id, styles } = this.data();
    return clone({ points, name, id, styles });
  }

  objectId(): string {
    return this.getId();
  }

  protected abstract getShape(): AnnotationShape;

  protected fill(_ctx: CanvasRenderingContext2D, _options: DrawOptions): void {}
}
