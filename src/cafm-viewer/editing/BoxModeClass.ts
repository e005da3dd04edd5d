import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { getBoxMiddle } from '~/drawing-core/parts/Box';
import type { Point } from '~/drawing-core/parts/FigureData';
import { turnPoint } from '~/drawing-core/parts/turnPoint';
import { boxAround } from '~/drawing-core/parts/turnPoints';
import { BaseModeClass } from './BaseModeClass';

/** A figure that lacks these keeps its place, and is shown only by its frame. */
interface BoxPart extends BasePartClass {
  /** Draws the figure into a box on the screen. */
  drawEditing?(ctx: CanvasRenderingContext2D, x: number, y: number, w: number, h: number): void;
  /** The corner is a point of the drawing, the size is in pixels. */
  setDimensions?(x: number, y: number, w: number, h: number, angle: number): void;
}

const SMALLEST_PX = 20;

/** The corners in the order of their handles, as seen from the middle. */
const CORNERS = [
  { x: -1, y: -1 },
  { x: 1, y: -1 },
  { x: 1, y: 1 },
  { x: -1, y: 1 },
] as const;

/** Moves, resizes and turns the frame of a figure. */
export class BoxModeClass extends BaseModeClass {
  protected readPoints(): Point[] {
    const { minx, miny, maxx, maxy } = this.part.getScreenBounds();
    return [
      { x: minx, y: miny },
      { x: maxx, y: maxy },
    ];
  }

  protected getCorners(): Point[] {
    const { w, h } = this.getBox();
    return this.placeCorners(w, h, this.getCentre());
  }

  /** The opposite corner stays where it is seen, also if the figure is turned. */
  protected resize(corner: number): readonly Point[] | undefined {
    const { pointer, points } = this.start;
    const before = boxAround(points);
    const side = CORNERS[corner]!;
    const moved = turnPoint(this.getPointer(), -this.angle, pointer);
    const w = before.w + side.x * (moved.x - pointer.x);
    const h = this.part.canScale() ? (before.h * w) / before.w : before.h + side.y * (moved.y - pointer.y);
    if (w < SMALLEST_PX || h < SMALLEST_PX) return undefined;

    const middle = getBoxMiddle(before);
    const shifted = { x: middle.x + (side.x * (w - before.w)) / 2, y: middle.y + (side.y * (h - before.h)) / 2 };
    const [start, , end] = this.placeCorners(w, h, turnPoint(shifted, this.angle, middle));
    return [start!, end!];
  }

  protected drawPart(ctx: CanvasRenderingContext2D): void {
    const { minx, miny, w, h } = this.getBox();
    (this.part as BoxPart).drawEditing?.(ctx, minx, miny, w, h);
  }

  protected addOutline(path: CanvasPath): void {
    const { minx, miny, w, h } = this.getBox();
    path.rect(minx, miny, w, h);
  }

  protected setDimensions(): void {
    const { minx, miny, w, h } = this.getBox();
    const { x, y } = this.engine.canvas.getTransformedPoint(minx, miny);
    (this.part as BoxPart).setDimensions?.(x, y, w, h, this.angle);
  }

  private placeCorners(w: number, h: number, middle: Point): Point[] {
    return CORNERS.map(({ x, y }) => ({ x: middle.x + (x * w) / 2, y: middle.y + (y * h) / 2 }));
  }
}
