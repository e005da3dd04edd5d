import { PublicApi } from '~/drawing-core/engine/PublicApi';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import type { Point } from '~/drawing-core/parts/FigureData';
import { ANNOTATION_CONST } from '~/entities/annotation/ANNOTATION_CONST';

/** The API of the CAFM engine, on which the operations of `cafm` are built. */
export class CafmApi extends PublicApi {
  getAllAnnotationElements(): BasePartClass[] {
    return this.elements().filter((part) => part.propLayerNameFull() === ANNOTATION_CONST.TYPE);
  }

  /** The point of the drawing under the pointer. */
  getCanvasMousePos(): Point {
    const { ox, oy } = this.engine.mouse;
    return { x: ox, y: oy };
  }
}
