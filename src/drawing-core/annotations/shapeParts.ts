import type { CirclePart } from '../elements/CrossingHelper';
import { getDistance } from '../measure/getDistance';
import type { MeasuredPart } from '../measure/HoverMeaHelper';
import { type Box, emptyBox } from '../parts/Box';
import type { DrawOptions } from '../parts/DrawOptions';
import type { Point } from '../parts/FigureData';
import type { PartClass } from '../parts/PartClass';
import type { AnnotationShape, ShapePoints } from './AnnotationShape';
import { annotationShapes } from './annotationShapes';
import { isHugeCloud } from './cloudShape';
import { ShapeAnnotationClass, type ShapeData } from './ShapeAnnotationClass';

const partOf = (shape: AnnotationShape) =>
  class extends ShapeAnnotationClass {
    protected getShape(): AnnotationShape {
      return shape;
    }
  };

export class FenpointAnnotationArrowClass extends partOf(annotationShapes.arrow) {}
export class FenpointAnnotationCrossClass extends partOf(annotationShapes.cross) {}
export class FenpointAnnotationLineClass extends partOf(annotationShapes.line) {}
export class FenpointAnnotationPenClass extends partOf(annotationShapes.pen) {}

export class FenpointAnnotationBoxClass extends partOf(annotationShapes.box) {
  /** The box is filled only while it is selected. */
  protected override fill(ctx: CanvasRenderingContext2D, options: DrawOptions): void {
    if (ShapeAnnotationClass.setFillStyle(ctx, this.drawParams, options)) ctx.fill();
  }
}

export class FenpointAnnotationCloudClass extends partOf(annotationShapes.cloud) {
  /** Its stored record includes the four extra points that widen the corners by the scallops' radius. */
  override init(figure: ShapeData): void {
    super.init(figure);
    figure.points = this.getHelpPoints() as ShapePoints;
  }

  /** The plan would shrink to a dot beside a huge one. */
  override getExtent(): Box {
    return isHugeCloud(this.figure.points) ? emptyBox() : super.getExtent();
  }
}

export class FenpointAnnotationCircleClass extends partOf(annotationShapes.circle) implements CirclePart, MeasuredPart {
  getCenterPoint(): Point {
    return this.figure.points[0];
  }

  getSubPoint(): Point {
    return this.figure.points[1];
  }

  getRadius(): number {
    return getDistance(this.getCenterPoint(), this.getSubPoint());
  }

  getInternalRadius(): number {
    return this.getRadius();
  }

  override onHoverMea(): void {
    this.engine.labels.onHoveLineSquare(this);
  }

  onHoverMeaLine(ctx: CanvasRenderingContext2D): void {
    this.engine.labels.drawLineMeasure(ctx, this.getCenterPoint(), this.getSubPoint());
  }

  onHoverMeaSquare(ctx: CanvasRenderingContext2D): void {
    const { x, y } = this.getCenterPoint();
    const radius = this.getRadius();
    this.engine.labels.drawSquareMeasure(ctx, { x: x - radius, y }, { x: x + radius, y }, Math.PI * radius ** 2);
  }
}

/** The annotations that every kind of engine draws, by the names that their records carry. */
export const shapeParts: Readonly<Record<string, PartClass>> = {
  'anno-arrow': FenpointAnnotationArrowClass,
  'anno-box': FenpointAnnotationBoxClass,
  'anno-circle': FenpointAnnotationCircleClass,
  'anno-cloud': FenpointAnnotationCloudClass,
  'anno-cross': FenpointAnnotationCrossClass,
  'anno-line': FenpointAnnotationLineClass,
  'anno-pen': FenpointAnnotationPenClass,
};
