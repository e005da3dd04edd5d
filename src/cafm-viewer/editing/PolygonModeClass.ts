import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { getBoxMiddle } from '~/drawing-core/parts/Box';
import type { PartData, Point } from '~/drawing-core/parts/FigureData';
import { turnPoint } from '~/drawing-core/parts/turnPoint';
import { boxAround, turnPoints } from '~/drawing-core/parts/turnPoints';
import { BaseModeClass } from './BaseModeClass';

interface PolygonPart extends BasePartClass {
  /** Draws the figure through points on the screen. */
  drawEditing?(ctx: CanvasRenderingContext2D, points: readonly Point[]): void;
  /** The points are points of the drawing. */
  setDimensions?(points: readonly Point[], angle: number): void;
}

const ORIGIN = { x: 0, y: 0 };

/** Moves the vertices of a figure, or all of it. The last vertex repeats the first. */
export class PolygonModeClass extends BaseModeClass {
  protected readPoints(): readonly Point[] {
    const { canvas } = this.engine;
    const { points } = this.part.data() as PartData & { points: readonly Point[] };
    return points.map(({ x, y }) => canvas.getRetransformedPoint(x, y));
  }

  protected getCorners(): readonly Point[] {
    return this.points.slice(0, -1);
  }

  protected resize(corner: number): readonly Point[] {
    const { points } = this.start;
    const pointer = this.getPointer();
    const seen = turnPoints(points, this.angle, boxAround(points));
    return this.turnBack(seen.map((point, index) => (index % (seen.length - 1) === corner ? pointer : point)));
  }

  protected drawPart(ctx: CanvasRenderingContext2D): void {
    (this.part as PolygonPart).drawEditing?.(ctx, this.points);
  }

  protected addOutline(path: CanvasPath): void {
    const [first, ...others] = this.points;
    path.moveTo(first!.x, first!.y);
    for (const { x, y } of others) path.lineTo(x, y);
    if (!this.part.canRotate()) return;
    const { minx, miny, w, h } = this.getBox();
    path.rect(minx, miny, w, h);
  }

  protected setDimensions(): void {
    const { canvas } = this.engine;
    const points = this.points.map(({ x, y }) => canvas.getTransformedPoint(x, y));
    (this.part as PolygonPart).setDimensions?.(points, this.angle);
  }

  /** The points that are seen at the given places once they are turned about their own middle. */
  private turnBack(seen: readonly Point[]): Point[] {
    const flat = seen.map((point) => turnPoint(point, -this.angle, ORIGIN));
    const middle = getBoxMiddle(boxAround(flat));
    const { x, y } = turnPoint(middle, this.angle, ORIGIN);
    return flat.map((point) => ({ x: point.x + x - middle.x, y: point.y + y - middle.y }));
  }
}
