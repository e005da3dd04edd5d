import { colorToStr } from '../engine/colorToStr';
import { FenpointAnnotationBaseClass } from './FenpointAnnotationBaseClass';
import { BasePartClass } from './BasePartClass';
import { type Box, emptyBox, widenBox } from './Box';
import type { DrawOptions } from './DrawOptions';
import { getAlignValue, placeText } from './drawText';
import type { Point, TextFigureData } from './FigureData';

/** One line of text. */
export class TextFigureClass extends FenpointAnnotationBaseClass<TextFigureData> {
  override init(figure: TextFigureData): void {
    this.drawParams = { ...this.drawParams, strokeStyle: colorToStr(figure.font.color ?? '#000') };
    this.pointType = 'text';
    this.updateHelper();
    // A canvas ignores values that are not finite: the text would be drawn huge, or at the plan's origin.
    if (!Number.isFinite(this.bbox.w + this.bbox.h)) throw new Error('a text without a size or a place');
  }

  override draw(options: DrawOptions): void {
    const { canvas, texts } = this.engine;
    canvas.buffCtx.fillStyle = BasePartClass.getStrokeStyle(this.drawParams, options);
    placeText(canvas.buffCtx, texts, this.getText());
    canvas.resetTransform();
  }

  /** What is drawn of the record. */
  protected getText(): TextFigureData {
    return this.figure;
  }

  /** Two opposite corners of the text's box, ignoring its rotation. */
  getBounds(figure: TextFigureData): Point[] {
    const { position, text, font, baseline } = figure;
    const { width, height } = this.engine.texts.measure(font, text ?? '');
    const left = position.x - this.getXByAlign(width, getAlignValue(figure));
    const top = position.y - this.getYByBaseline(height, baseline);
    return [
      { x: left + width, y: top + height },
      { x: left, y: top },
    ];
  }

  /** How much of the width lies left of the position. */
  getXByAlign(width: number, align: CanvasTextAlign | undefined): number {
    if (align === 'center') return width / 2;
    return align === 'right' ? width : 0;
  }

  /** How much of the height lies above the position. */
  getYByBaseline(height: number, baseline: CanvasTextBaseline | undefined): number {
    if (!baseline) return height / 1.5;
    return baseline === 'middle' ? height / 2 : 0;
  }

  override toString(): string {
    return 'textFigureClass';
  }

  getInitDataBbox(figure: TextFigureData): Box {
    const box = emptyBox();
    this.updateBboxByPoints(box, this.getBounds(figure));
    return box;
  }

  updateHelper(): void {
    this.initBoundingBox(this.getBounds(this.figure));
  }

  /** A square around the position that contains the text at any rotation, stretch and baseline. */
  override getPaintBox(): Box {
    const { position, font } = this.figure;
    const reach = Math.hypot(this.bbox.w * Math.max(1, (font['width-scale'] ?? 1) * 1.1), this.bbox.h * 1.5);
    const box = emptyBox();
    widenBox(box, { x: position.x - reach, y: position.y - reach });
    widenBox(box, { x: position.x + reach, y: position.y + reach });
    return box;
  }
}
