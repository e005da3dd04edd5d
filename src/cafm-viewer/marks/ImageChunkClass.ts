import type { AnnotationData } from '~/drawing-core/parts/FenpointAnnotationBaseClass';
import type { ImageFigureData, Point } from '~/drawing-core/parts/FigureData';
import type { PartParams } from '~/drawing-core/parts/PartClass';
import { ANNOTATION_CONST } from '~/entities/annotation/ANNOTATION_CONST';
import { clone } from '~/kernel/values/objects/clone';
import { CafmImageClass } from '../parts/CafmImageClass';

/** What hosts store of a picture that a user placed, such as a pin. */
export interface ImageMark extends ImageFigureData, Pick<AnnotationData, 'styles'> {
  /** The top left corner. */
  points: Point[];
  imageUrl: string;
  w: number;
  h: number;
  angle?: number;
}

/** The bounds of a picture whose top left corner is at a point. */
export const boundsAt = ({ x, y }: Point, w: number, h: number): ImageFigureData['bounds'] => ({
  'left-top': { x, y },
  'right-bottom': { x: x + w, y: y + h },
});

/** A picture that a user placed on the drawing. It loads itself, and keeps its place if that fails. */
export class ImageChunkClass extends CafmImageClass {
  override initBase(figure: ImageFigureData, params: PartParams): void {
    super.initBase(figure, {
      ...params,
      layerGroup: ANNOTATION_CONST.TYPE,
      layerName: ANNOTATION_CONST.TYPE,
      drawSelection: true,
      editing: true,
      scaling: true,
      rotating: true,
    });
  }

  override init(figure: ImageFigureData, params: PartParams): void {
    super.init(figure, params);
    if (!params.image) this.load((figure as ImageMark).imageUrl);
  }

  override onHover(): void {
    this.drawDisc();
  }

  /** A plain copy of the record. */
  getStruct(): ImageMark {
    const { points, name, id, imageUrl, w, h, styles } = this.data() as ImageMark;
    const [corner] = points as [Point];
    const angle = this.rotationAngle();
    return clone({ points: [corner], name, id, imageUrl, w, h, bounds: boundsAt(corner, w, h), angle, styles });
  }

  /** Draws the picture into a box on the screen. */
  drawEditing(ctx: CanvasRenderingContext2D, x: number, y: number, w: number, h: number): void {
    if (this.image?.naturalWidth) ctx.drawImage(this.image, x, y, w, h);
  }

  /** The corner is a point of the drawing, the size is in pixels. */
  setDimensions(x: number, y: number, width: number, height: number, angle: number): void {
    const zoom = this.engine.scale.val;
    const [w, h] = [width / zoom, height / zoom];
    Object.assign(this.figure, { points: [{ x, y }], w, h, bounds: boundsAt({ x, y }, w, h), angle });
    this.rotationAngle(angle);
    this.takeBounds();
  }

  objectId(): string {
    return this.getId();
  }

  private load(address: string): void {
    const { engine } = this;
    engine.pictures!.load(address, (isFailed, { img }) => {
      if (isFailed) return;
      this.setImage(img);
      // A picture that is already known comes at once, before the mark is added.
      if (engine.elements.getElementById(this.getId()) === this) engine.drawing.draw();
    });
  }
}
