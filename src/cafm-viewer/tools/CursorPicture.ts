import type { Engine } from '~/drawing-core/engine/Engine';
import type { Point } from '~/drawing-core/parts/FigureData';
import '../marks/MarkPictures';

/** The settings of tools that show a picture under the pointer. The size is in units of the drawing. */
export interface CursorPictureParams {
  imageUrl?: string;
  initWidth?: number;
  initHeight?: number;
}

/** A picture that follows the pointer, as large as it would be on the drawing. */
export class CursorPicture {
  private image: HTMLImageElement | undefined;
  private params: CursorPictureParams = {};

  constructor(private readonly engine: Engine) {}

  set(params: CursorPictureParams): void {
    this.params = params;
    this.image = undefined;
    if (!params.imageUrl) return;
    this.engine.pictures!.load(params.imageUrl, (isFailed, { img }) => {
      // Another picture may have been set meanwhile.
      if (!isFailed && this.params === params) this.image = img;
    });
  }

  isLoaded(): boolean {
    return this.image !== undefined;
  }

  /** Its top left corner on the screen. */
  getCorner(): Point {
    const { mouse, scale } = this.engine;
    const { initWidth = 0, initHeight = 0 } = this.params;
    return { x: mouse.x - (initWidth / 2) * scale.val, y: mouse.y - (initHeight / 2) * scale.val };
  }

  draw(): void {
    const { area, scale } = this.engine;
    const { initWidth = 0, initHeight = 0 } = this.params;
    if (!this.image) return;
    const { x, y } = this.getCorner();
    area.ctx.drawImage(this.image, x, y, initWidth * scale.val, initHeight * scale.val);
  }
}
