import type { DrawOptions } from '~/drawing-core/parts/DrawOptions';
import type { AnnotationData } from '~/drawing-core/parts/FenpointAnnotationBaseClass';
import { drawText } from '~/drawing-core/parts/drawText';
import type { Point, TextFigureData } from '~/drawing-core/parts/FigureData';
import type { PartParams } from '~/drawing-core/parts/PartClass';
import { clone } from '~/kernel/values/objects/clone';
import { CafmTextClass } from '../parts/CafmTextClass';

/** What hosts store of a text that a user wrote. */
export interface TextMark extends TextFigureData, Pick<AnnotationData, 'styles'> {
  points: Point[];
  angle: number;
}

/** A text that a user wrote on the drawing. Its color comes from `styles`, not from `font`. */
export class TextChunkClass extends CafmTextClass {
  override initBase(figure: TextFigureData, params: PartParams): void {
    super.initBase(figure, { ...params, editing: true, scaling: true, rotating: true });
  }

  override init(figure: TextFigureData): void {
    super.init(figure);
    this.initAnnoDrawParams(figure);
  }

  override onHover(): void {
    this.drawFrame({});
  }

  /** A plain copy of the record. Its position is that of the text before it is turned. */
  getStruct(): TextMark {
    const { position, name, id, font, text, styles } = this.data() as TextFigureData & AnnotationData;
    return clone({ points: [position], position, name, id, font, styles, text, angle: this.rotationAngle() });
  }

  /** Draws the text into a box on the screen. */
  drawEditing(ctx: CanvasRenderingContext2D, x: number, y: number, w: number, h: number): void {
    const box = this.getBoundingBox();
    ctx.save();
    ctx.translate(x, y);
    ctx.scale(w / box.w, h / box.h);
    ctx.translate(-box.minx, -box.miny);
    ctx.fillStyle = this.drawParams.strokeStyle!;
    drawText(ctx, this.engine.texts, this.getText());
    ctx.restore();
  }

  /** Moves the text, and scales its font. The corner is a point of the drawing, the size is in pixels. */
  setDimensions(x: number, y: number, w: number, _h: number, angle: number): void {
    const { figure } = this;
    const ratio = w / this.engine.scale.val / this.getBoundingBox().w;
    Object.assign(figure, { angle, font: { ...figure.font, size: figure.font.size * ratio } });
    this.rotationAngle(angle);
    this.init(figure);
    const { minx, miny } = this.getBoundingBox();
    figure.position = { x: figure.position.x + x - minx, y: figure.position.y + y - miny };
    this.init(figure);
  }

  objectId(): string {
    return this.getId();
  }

  /** Older records carry the angle in `font`, too, and would be turned twice. */
  protected override getText(): TextFigureData {
    const { figure } = this;
    return { ...figure, font: { ...figure.font, rotation: 0 } };
  }

  /** The whole text turns about the middle of its box. */
  protected override drawLetters(options: DrawOptions): void {
    const { canvas } = this.engine;
    const { minx, miny, w, h } = this.getBoundingBox();
    canvas.buffCtx.save();
    canvas.rotateAroundPoint(canvas.buffCtx, this.rotationAngle(), minx + w / 2, miny + h / 2);
    super.drawLetters(options);
    canvas.buffCtx.restore();
  }
}
