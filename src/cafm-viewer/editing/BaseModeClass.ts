import { colorToStr } from '~/drawing-core/engine/colorToStr';
import type { Engine } from '~/drawing-core/engine/Engine';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { type Box, getBoxMiddle } from '~/drawing-core/parts/Box';
import type { Point } from '~/drawing-core/parts/FigureData';
import { turnPoint } from '~/drawing-core/parts/turnPoint';
import { boxAround, turnPoints } from '~/drawing-core/parts/turnPoints';

const HANDLE_PX = 20;
/** From the figure to the middle of the handle that turns it. */
const STEM_PX = 50;
const LINE = 'rgb(0,0,0)';
const FILL = 'rgba(0,0,0, 0.5)';
/** The handle that turns the figure. The others are numbered from 1. */
const TURNING = 0;

interface Handle {
  region: number;
  middle: Point;
}

/**
 * Changes a figure by hand. Its shape is kept in screen pixels as it is before it is turned about its middle, and is
 * given to the figure when the pointer is released.
 */
export abstract class BaseModeClass {
  /** The shape that is shown. */
  protected points: readonly Point[] = [];
  protected angle = 0;
  /** Where the drag began, and the shape at that time. */
  protected start: { pointer: Point; points: readonly Point[] } = { pointer: { x: 0, y: 0 }, points: [] };
  /** The handle under the pointer, or the one that is dragged. */
  private region: number | undefined;
  private isPressed = false;
  private hasMoved = false;

  constructor(
    protected readonly engine: Engine,
    readonly part: BasePartClass,
  ) {
    this.updateDrawBox();
  }

  /** Reads the shape of the figure again, because the figure or the view has changed. */
  updateDrawBox(): void {
    this.points = this.readPoints();
    this.angle = this.part.rotationAngle();
    this.start = { pointer: this.getPointer(), points: this.points };
    this.hasMoved = false;
  }

  /** Returns whether a handle was pressed. */
  isOnHandle(): boolean {
    this.detectRegionPos();
    return this.region !== undefined;
  }

  onMouseStart(): void {
    this.isPressed = true;
    this.updateDrawBox();
    this.draw();
  }

  onMouseMove(): void {
    this.hasMoved = true;
    this.calculateHelpers();
    this.draw();
  }

  onMouseEnd(): void {
    this.isPressed = false;
    if (this.hasMoved) this.setDimensions();
    this.updateDrawBox();
    this.detectRegionPos();
    this.draw();
  }

  /** Ends the drag, and changes nothing. */
  cancel(): void {
    this.isPressed = false;
    this.refresh();
  }

  /** Shows the figure after the drawing under it has changed. */
  refresh(): void {
    if (!(this.isPressed && this.hasMoved)) this.updateDrawBox();
    this.draw();
  }

  /** Marks the handle under the pointer. */
  onHover(): void {
    const before = this.region;
    if (this.isPressed) return;
    this.detectRegionPos();
    if (this.region !== before) this.draw();
  }

  draw(): void {
    const { area, canvas, scale } = this.engine;
    const { ctx } = area.clear();
    const { x, y } = this.getCentre();
    ctx.save();
    canvas.rotateAroundPoint(ctx, this.angle, x, y);
    this.drawPart(ctx);
    Object.assign(ctx, { lineWidth: scale.defLineWidth, strokeStyle: LINE });
    ctx.beginPath();
    this.addOutline(ctx);
    if (this.part.canRotate()) {
      const { miny } = this.getBox();
      ctx.moveTo(x, miny - STEM_PX + HANDLE_PX / 2);
      ctx.lineTo(x, miny);
    }
    ctx.stroke();
    ctx.restore();
    for (const handle of this.getRegions()) this.drawRegion(ctx, handle);
  }

  protected abstract readPoints(): readonly Point[];
  /** The points by which the figure is resized, before it is turned. */
  protected abstract getCorners(): readonly Point[];
  /** Returns the shape after a corner was dragged, or undefined if it would be too small. */
  protected abstract resize(corner: number): readonly Point[] | undefined;
  /** Draws the figure as it will be. */
  protected abstract drawPart(ctx: CanvasRenderingContext2D): void;
  protected abstract addOutline(path: CanvasPath): void;
  /** Gives the shape to the figure. */
  protected abstract setDimensions(): void;

  protected getBox(): Box {
    return boxAround(this.points);
  }

  protected getCentre(): Point {
    return getBoxMiddle(this.getBox());
  }

  protected getPointer(): Point {
    const { x, y } = this.engine.mouse;
    return { x, y };
  }

  private calculateHelpers(): void {
    const { pointer, points } = this.start;
    const { x, y } = this.getPointer();
    if (this.region === TURNING) {
      const centre = this.getCentre();
      this.angle = Math.atan2(centre.y - y, x - centre.x) - Math.PI / 2;
    } else if (this.region !== undefined) this.points = this.resize(this.region - 1) ?? this.points;
    else this.points = points.map((point) => ({ x: point.x + x - pointer.x, y: point.y + y - pointer.y }));
  }

  /** The handles as they are seen. */
  private getRegions(): Handle[] {
    const box = this.getBox();
    const corners = turnPoints(this.getCorners(), this.angle, box);
    const handles = corners.map((middle, index) => ({ region: index + 1, middle }));
    if (!this.part.canRotate()) return handles;
    const centre = getBoxMiddle(box);
    const top = { x: centre.x, y: box.miny - STEM_PX };
    return [{ region: TURNING, middle: turnPoint(top, this.angle, centre) }, ...handles];
  }

  /** Of handles that overlap, the last one counts. */
  private detectRegionPos(): void {
    const { x, y } = this.getPointer();
    const isHit = ({ middle }: Handle) => Math.max(Math.abs(middle.x - x), Math.abs(middle.y - y)) <= HANDLE_PX / 2;
    this.region = this.getRegions().findLast(isHit)?.region;
  }

  private drawRegion(ctx: CanvasRenderingContext2D, { region, middle: { x, y } }: Handle): void {
    const { groupEditColor } = this.engine.config;
    const [left, top] = [x - HANDLE_PX / 2, y - HANDLE_PX / 2];
    const mark = region === this.region && groupEditColor ? colorToStr(groupEditColor) : undefined;
    if (mark) ctx.clearRect(left, top, HANDLE_PX, HANDLE_PX);
    ctx.fillStyle = mark ?? FILL;
    ctx.strokeStyle = mark ?? LINE;
    ctx.beginPath();
    if (region === TURNING) ctx.arc(x, y, HANDLE_PX / 2, 0, 2 * Math.PI);
    else ctx.rect(left, top, HANDLE_PX, HANDLE_PX);
    ctx.stroke();
    ctx.fill();
  }
}
