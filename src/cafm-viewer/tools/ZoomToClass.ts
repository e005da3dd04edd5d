import type { Point } from '~/drawing-core/parts/FigureData';
import { boxAround } from '~/drawing-core/parts/turnPoints';
import { BandToolClass } from '~/drawing-core/tools/BandToolClass';

/** In units of the drawing. A smaller rectangle is a tap of an unsteady hand. */
const SMALLEST = 3;

/** Zooms to the rectangle that is dragged. */
export class ZoomToClass extends BandToolClass {
  protected readonly look = { fillStyle: 'rgba(0, 53, 255, 0.2)', strokeStyle: 'rgb(97, 97, 255)' };

  protected take(start: Point, end: Point): void {
    const { minx: x, miny: y, w, h } = boxAround(this.processPoints([start, end]));
    if (w > SMALLEST && h > SMALLEST) this.engine.api.zoomTo({ x, y, w, h });
  }
}
