import { BasePartClass } from './BasePartClass';
import type { DrawOptions } from './DrawOptions';
import type { ImageFigureData } from './FigureData';
import type { PartParams } from './PartClass';

/** A picture that fills its box. */
export class ImageFigureClass extends BasePartClass<ImageFigureData> {
  declare protected image: HTMLImageElement | undefined;

  override init({ bounds }: ImageFigureData, { image }: PartParams): void {
    this.setImage(image);
    this.initBoundingBox([bounds['left-top'], bounds['right-bottom']]);
  }

  setImage(image: HTMLImageElement | undefined): void {
    this.image = image;
  }

  override toString(): string {
    return 'imageFigureClass';
  }

  override draw(_options: DrawOptions): void {
    const { image, figure } = this;
    if (!image?.naturalWidth || !image.naturalHeight) return;
    const { 'left-top': start, 'right-bottom': end } = figure.bounds;
    this.engine.canvas.buffCtx.drawImage(image, start.x, start.y, end.x - start.x, end.y - start.y);
  }
}
