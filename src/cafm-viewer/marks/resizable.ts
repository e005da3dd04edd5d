import type { ShapePoints } from '~/drawing-core/annotations/AnnotationShape';
import type { ShapeData } from '~/drawing-core/annotations/ShapeAnnotationClass';
import type { FenpointAnnotationLineClass } from '~/drawing-core/annotations/shapeParts';
import type { Point } from '~/drawing-core/parts/FigureData';
import type { PartClass, PartParams } from '~/drawing-core/parts/PartClass';
import { strokeShape } from './strokeShape';

/** Stands for the class of any shape: that of lines adds no members of its own. */
type ShapeClass = typeof FenpointAnnotationLineClass;

/** Lets users move and resize a mark. With `scaling`, it keeps its proportions. */
export const resizable = (Shape: ShapeClass, { scaling = false } = {}): PartClass =>
  class extends Shape {
    override initBase(figure: ShapeData, params: PartParams): void {
      super.initBase(figure, { ...params, scaling });
    }

    drawEditing(ctx: CanvasRenderingContext2D, x: number, y: number, w: number, h: number): void {
      strokeShape(ctx, this, this.getShape(), this.fit(x, y, w, h), this.engine.scale.val);
    }

    setDimensions(x: number, y: number, w: number, h: number): void {
      const zoom = this.engine.scale.val;
      this.figure.points = this.fit(x, y, w / zoom, h / zoom) as unknown as ShapePoints;
      this.init(this.figure);
    }

    /** The points of the mark if its box were the given one. */
    private fit(left: number, top: number, width: number, height: number): Point[] {
      const { minx, miny, w, h } = this.getBoundingBox();
      return this.figure.points.map(({ x, y }) => ({
        x: left + (x - minx) * (width / w || 0),
        y: top + (y - miny) * (height / h || 0),
      }));
    }
  };
