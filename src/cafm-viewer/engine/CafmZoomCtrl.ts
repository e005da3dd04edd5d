import type { Point } from '~/drawing-core/parts/FigureData';
import { ZoomCtrl } from '~/drawing-core/view/ZoomCtrl';

/** Centres drawings exactly, also in a view of an odd width. */
export class CafmZoomCtrl extends ZoomCtrl {
  protected override getMiddle(): Point {
    const { width, height } = this.engine.offset;
    return { x: width / 2, y: height / 2 };
  }
}
