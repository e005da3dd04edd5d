import type { DrawOptions } from '~/drawing-core/parts/DrawOptions';
import type { TextFigureData } from '~/drawing-core/parts/FigureData';
import { TextFigureClass } from '~/drawing-core/parts/TextFigureClass';

/** A text that a user wrote on the sheet. Its color comes from `styles`, not from `font`. */
export class FenpointAnnotationTextClass extends TextFigureClass {
  override init(figure: TextFigureData): void {
    super.init(figure);
    this.initAnnoDrawParams(figure);
  }

  override draw(options: DrawOptions): void {
    this.setAnnoDrawStyles(options);
    super.draw(options);
  }
}
