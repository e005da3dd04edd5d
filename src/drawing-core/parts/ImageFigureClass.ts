import { BasePartClass } from './BasePartClass';
import { type Box, widenBox } from './Box';
import type { DrawOptions } from './DrawOptions';
import type { ImageFigureData } from './FigureData';
import { getOpaqueHeight } from './getOpaqueHeight';
import type { PartParams } from './PartClass';

/** A picture in a box. */
export class ImageFigureClass extends BasePartClass<ImageFigureData> {
  declare protected image: HTMLImageElement | undefined;
  /** The opaque fraction of the image's height; see `getOpaqueHeight`. */
  declare private vratio: number;

  override init({ bounds }: ImageFigureData, { image }: PartParams): void {
    this.setImage(image);
    this.initBoundingBox([bounds['left-top'], bounds['right-bottom']]);
  }

  setImage(image: HTMLImageElement | undefined): void {
    this.image = image;
    this.vratio = 1;
    if (!image?.naturalWidth || !image.naturalHeight) return;
    try {
      this.vratio = this.getOpaqueShare(image) || 1;
    } catch (failure) {
      this.engine.log('image-part').error("Image can't detect IMAGE object correctly:", image.src, String(failure));
    }
  }

  /** The fraction of the image's height that fills the bounds. */
  protected getOpaqueShare(image: HTMLImageElement): number {
    return getOpaqueHeight(image) / image.naturalHeight;
  }

  /** An image that is stretched by `vratio` extends beyond its bounds. */
  override getPaintBox(): Box {
    const { 'left-top': start, 'right-bottom': end } = this.figure.bounds;
    const box = { ...this.bbox };
    widenBox(box, { x: end.x, y: start.y + (end.y - start.y) / this.vratio });
    return box;
  }

  override toString(): string {
    return 'imageFigureClass';
  }

  override draw(_options: DrawOptions): void {
    const { image, figure } = this;
    if (!image?.naturalWidth || !image.naturalHeight) return;
    const { 'left-top': start, 'right-bottom': end } = figure.bounds;
    const height = (end.y - start.y) / this.vratio;
    this.engine.canvas.buffCtx.drawImage(image, start.x, start.y, end.x - start.x, height);
  }
}
