import type { DrawOptions } from '~/drawing-core/parts/DrawOptions';
import type { AnnotationData } from '~/drawing-core/parts/FenpointAnnotationBaseClass';
import type { Point, TextFigureData } from '~/drawing-core/parts/FigureData';
import type { PartParams } from '~/drawing-core/parts/PartClass';
import { clone } from '~/kernel/values/clone';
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

  objectId(): string {
    return this.getId();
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
