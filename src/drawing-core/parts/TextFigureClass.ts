import { colorToStr } from '../engine/colorToStr';
import { FenpointAnnotationBaseClass } from './FenpointAnnotationBaseClass';
import { BasePartClass } from './BasePartClass';
import { type Box, emptyBox, widenBox } from './Box';
import type { DrawOptions } from './DrawOptions';
import { placeText } from './drawText';
import type { Point, TextFigureData } from './FigureData';

/** How much of the width lies left of the position, and of the height above it. */
const ALIGN_RATIO: Partial<Record<CanvasTextAlign, number>> = { center: 1 / 2, right: 1 };
const getBaselineRatio = (baseline: CanvasTextBaseline | undefined) =>
  baseline ? (baseline === 'middle' ? 1 / 2 : 0) : 1 / 1.5;

/** One line of text. */
export class TextFigureClass extends FenpointAnnotationBaseClass<TextFigureData> {
  override init(figure: TextFigureData): void {
    this.drawParams = { ...this.drawParams, strokeStyle: colorToStr(figure.font.color ?? '#000') };
    this.pointType = 'text';
    this.updateHelper();
  }

  override draw(options: DrawOptions): void {
    const { canvas, texts } = this.engine;
    canvas.buffCtx.fillStyle = BasePartClass.getStrokeStyle(this.drawParams, options);
    placeText(canvas.buffCtx, texts, this.figure);
    canvas.resetTransform();
  }

  /** Two corners, of the text as it lies without its rotation. */
  getBounds({ position, text = '', font, align = font.align, baseline }: TextFigureData): Point[] {
    const { width, height } = this.engine.texts.measure(font, text);
    const left = position.x - width * ((align && ALIGN_RATIO[align]) ?? 0);
    const top = position.y - height * getBaselineRatio(baseline);
    return [
      { x: left + width, y: top + height },
      { x: left, y: top },
    ];
  }

  getInitDataBbox(figure: TextFigureData): Box {
    const box = emptyBox();
    this.updateBboxByPoints(box, this.getBounds(figure));
    return box;
  }

  updateHelper(): void {
    this.initBoundingBox(this.getBounds(this.figure));
  }

  /** However the text is turned, stretched and set on its line, it stays this near to its position. */
  override getPaintBox(): Box {
    const { position, font } = this.figure;
    const reach = Math.hypot(this.bbox.w * Math.max(1, (font['width-scale'] ?? 1) * 1.1), this.bbox.h * 1.5);
    const box = emptyBox();
    widenBox(box, { x: position.x - reach, y: position.y - reach });
    widenBox(box, { x: position.x + reach, y: position.y + reach });
    return box;
  }
}
