import type { DrawOptions } from '~/drawing-core/parts/DrawOptions';
import type { Point, TextFigureData } from '~/drawing-core/parts/FigureData';
import type { PartParams } from '~/drawing-core/parts/PartClass';
import { TextFigureClass } from '~/drawing-core/parts/TextFigureClass';

const FRAME = '#f00';

/** A text of a drawing. Users cannot change it, unless it is their own. */
export class CafmTextClass extends TextFigureClass {
  override initBase(figure: TextFigureData, params: PartParams): void {
    super.initBase(figure, params);
    this.editing = params.editing === true;
  }

  override init(figure: TextFigureData): void {
    super.init(figure);
    // The corners may be turned, so the box is not exact enough for a hit test.
    this.pointType = 'poly';
  }

  override getBounds(figure: TextFigureData): Point[] {
    const [end, start] = super.getBounds(figure) as [Point, Point];
    return [end, { x: start.x, y: end.y }, start, { x: end.x, y: start.y }];
  }

  override draw(options: DrawOptions): void {
    if (!options.isSelection) return this.drawLetters(options);
    this.drawFrame(options);
    this.drawLetters({ ...options, strokeStyle: options.fillStyle || options.strokeStyle });
  }

  protected drawLetters(options: DrawOptions): void {
    super.draw(options);
  }

  protected drawFrame(options: DrawOptions): void {
    const { canvas } = this.engine;
    const ctx = canvas.buffCtx;
    const { minx, miny, w, h } = this.getBoundingBox();
    ctx.save();
    canvas.rotateAroundPoint(ctx, this.rotationAngle(), minx + w / 2, miny + h / 2);
    ctx.lineWidth = this.getLineWidth(options);
    ctx.strokeStyle = FRAME;
    ctx.strokeRect(minx, miny, w, h);
    ctx.restore();
  }
}
