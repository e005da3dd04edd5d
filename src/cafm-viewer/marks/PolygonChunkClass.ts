import type { AnnotationShape, ShapePoints } from '~/drawing-core/annotations/AnnotationShape';
import { ShapeAnnotationClass, type ShapeData } from '~/drawing-core/annotations/ShapeAnnotationClass';
import type { DrawOptions } from '~/drawing-core/parts/DrawOptions';
import type { Point } from '~/drawing-core/parts/FigureData';
import type { PartParams } from '~/drawing-core/parts/PartClass';
import { strokeShape } from './strokeShape';

/** A line through all vertices. The last one repeats the first. */
export const polygonShape: AnnotationShape = {
  pointType: 'poly',
  addPath(path, [first, ...others]) {
    path.moveTo(first.x, first.y);
    for (const { x, y } of others) path.lineTo(x, y);
  },
};

export class PolygonChunkClass extends ShapeAnnotationClass {
  override initBase(figure: ShapeData, params: PartParams): void {
    super.initBase(figure, params);
    this.propEditingMode('polygon-mode');
  }

  override draw(options: DrawOptions): void {
    const { canvas } = this.engine;
    const { minx, miny, w, h } = this.getBoundingBox();
    canvas.buffCtx.save();
    canvas.rotateAroundPoint(canvas.buffCtx, this.rotationAngle(), minx + w / 2, miny + h / 2);
    super.draw(options);
    canvas.buffCtx.restore();
  }

  override getStruct(): ReturnType<ShapeAnnotationClass['getStruct']> & { angle?: number } {
    const angle = this.rotationAngle();
    return { ...super.getStruct(), ...(angle && { angle }) };
  }

  drawEditing(ctx: CanvasRenderingContext2D, points: readonly Point[]): void {
    strokeShape(ctx, this, polygonShape, points, this.engine.scale.val);
  }

  setDimensions(points: ShapePoints, angle: number): void {
    Object.assign(this.figure, { points, angle });
    this.rotationAngle(angle);
    this.init(this.figure);
  }

  protected getShape(): AnnotationShape {
    return polygonShape;
  }

  /** The polygon is filled only while it is selected. */
  protected override fill(ctx: CanvasRenderingContext2D, options: DrawOptions): void {
    if (ShapeAnnotationClass.setFillStyle(ctx, this.drawParams, options)) ctx.fill();
  }
}
