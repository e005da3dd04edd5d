import {
  FenpointAnnotationBoxClass,
  FenpointAnnotationCircleClass,
  FenpointAnnotationLineClass,
} from '~/drawing-core/annotations/shapeParts';
import type { DrawOptions } from '~/drawing-core/parts/DrawOptions';
import type { PartClass } from '~/drawing-core/parts/PartClass';
import { type DrawLabels, measureLabels } from './measureLabels';

const labelled = (Shape: typeof FenpointAnnotationLineClass, drawLabels: DrawLabels): PartClass =>
  class extends Shape {
    override draw(options: DrawOptions): void {
      const { labels, canvas } = this.engine;
      super.draw(options);
      // Hover and selection are drawn over the finished picture, which has the translucent labels already.
      if (!options.isHover && !options.isSelection) drawLabels(labels, canvas.buffCtx, this.figure.points);
    }
  };

/** Shows its radius and its area only while it is hovered. */
class MeasuredCircle extends FenpointAnnotationCircleClass {
  override onHover(): void {
    super.onHover();
    this.onHoverMea();
  }
}

/** Shapes that show their sizes. Only the points are stored: the numbers are computed from the sheet's scale. */
export const measureParts: Readonly<Record<string, PartClass>> = {
  'anno-mea-line': labelled(FenpointAnnotationLineClass, measureLabels.line),
  'anno-mea-box': labelled(FenpointAnnotationBoxClass, measureLabels.box),
  'anno-circle': MeasuredCircle,
  'anno-mea-unit': labelled(FenpointAnnotationLineClass, measureLabels.line),
};
