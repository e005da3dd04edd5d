import { AnnoBaseClass } from '~/drawing-core/annotations/AnnoBaseClass';
import type { DrawnFigure } from '~/drawing-core/tools/DrawnFigure';
import { CursorPicture, type CursorPictureParams } from '../tools/CursorPicture';
import { boundsAt } from './ImageChunkClass';

const USUAL_SIZE = 50;

/** Places a picture, such as a pin, where it is shown under the pointer. */
export class ImageClass extends AnnoBaseClass {
  private readonly picture = new CursorPicture(this.engine);
  private placed = { imageUrl: '', w: USUAL_SIZE, h: USUAL_SIZE };

  override setToolParams({
    initWidth = USUAL_SIZE,
    initHeight = USUAL_SIZE,
    imageUrl = '',
  }: CursorPictureParams): void {
    this.placed = { imageUrl, w: initWidth, h: initHeight };
    this.picture.set({ initWidth, initHeight, imageUrl });
  }

  /** The press has cleared the area. A finger cannot hover, so its user sees the picture only from now on. */
  override onMouseStart(): void {
    super.onMouseStart();
    this.picture.draw();
  }

  override onMouseFreeMove(): void {
    this.engine.area.clear();
    this.picture.draw();
  }

  override onMouseEnd(): void {
    this.points = [this.picture.getCorner()];
    super.onMouseEnd();
  }

  /** Without its picture, the user would not see what he places. */
  override processFigureData(figure: DrawnFigure): DrawnFigure | undefined {
    if (!this.picture.isLoaded()) return undefined;
    const { w, h } = this.placed;
    return Object.assign(figure, this.placed, { bounds: boundsAt(figure.points[0]!, w, h) });
  }
}
