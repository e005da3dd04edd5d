import { colorToStr } from '~/drawing-core/engine/colorToStr';
import type { DrawOptions } from '~/drawing-core/parts/DrawOptions';
import type { ImageFigureData } from '~/drawing-core/parts/FigureData';
import { ImageFigureClass } from '~/drawing-core/parts/ImageFigureClass';
import type { PartParams } from '~/drawing-core/parts/PartClass';

/** The radius of the disc over a selected picture, relative to half of its longer side. */
const DISC_RATIO = 1.5;

/** A picture that can be turned. */
export class CafmImageClass extends ImageFigureClass {
  override init(figure: ImageFigureData, params: PartParams): void {
    super.init(figure, params);
    this.takeBounds();
  }

  override draw(options: DrawOptions): void {
    const { canvas } = this.engine;
    const ctx = canvas.buffCtx;
    const { minx, miny, w, h } = this.getBoundingBox();
    ctx.save();
    canvas.rotateAroundPoint(ctx, this.rotationAngle(), minx + w / 2, miny + h / 2);
    super.draw(options);
    ctx.restore();
    if (options.isSelection) this.drawDisc();
  }

  protected takeBounds(): void {
    const { 'left-top': start, 'right-bottom': end } = this.figure.bounds;
    this.initBoundingBox([start, { x: end.x, y: start.y }, end, { x: start.x, y: end.y }]);
  }

  protected drawDisc(): void {
    const { selectionStrokeColor } = this.engine.config;
    if (!selectionStrokeColor) return;
    const ctx = this.engine.canvas.buffCtx;
    const { minx, miny, w, h } = this.getBoundingBox();
    ctx.fillStyle = colorToStr(selectionStrokeColor);
    ctx.beginPath();
    ctx.arc(minx + w / 2, miny + h / 2, (DISC_RATIO * Math.max(w, h)) / 2, 0, 2 * Math.PI);
    ctx.fill();
  }
}
