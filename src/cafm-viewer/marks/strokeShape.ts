import type { AnnotationShape, ShapePoints } from '~/drawing-core/annotations/AnnotationShape';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import type { Point } from '~/drawing-core/parts/FigureData';

/** Draws a shape through points of the screen, with the look that the mark has on the drawing. */
export function strokeShape(
  ctx: CanvasRenderingContext2D,
  mark: BasePartClass,
  shape: AnnotationShape,
  points: readonly Point[],
  zoom: number,
): void {
  const { strokeStyle = 'transparent', lineJoin } = mark.getDrawParams();
  Object.assign(ctx, { strokeStyle, lineJoin, lineWidth: mark.getLineWidth({}) * zoom });
  ctx.beginPath();
  shape.addPath(ctx, points as ShapePoints);
  ctx.stroke();
}
