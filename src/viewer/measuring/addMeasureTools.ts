import { AnnoBaseClass } from '~/drawing-core/annotations/AnnoBaseClass';
import type { AnnotationShape, ShapePoints } from '~/drawing-core/annotations/AnnotationShape';
import { annotationShapes } from '~/drawing-core/annotations/annotationShapes';
import { ShapeToolClass } from '~/drawing-core/annotations/ShapeToolClass';
import type { Engine } from '~/drawing-core/engine/Engine';
import { getDistance } from '~/drawing-core/measure/getDistance';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import type { Point } from '~/drawing-core/parts/FigureData';
import { BaseToolGroupClass } from '~/drawing-core/tools/BaseToolGroupClass';
import { PlanEvents } from '../PlanEvents';
import { type DrawLabels, measureLabels } from './measureLabels';

const toolOf = (shape: AnnotationShape, drawLabels: DrawLabels) =>
  class extends ShapeToolClass {
    protected readonly shape = shape;

    protected override preview(ctx: CanvasRenderingContext2D, points: ShapePoints): void {
      super.preview(ctx, points);
      drawLabels(this.engine.labels, ctx, points, this.engine.scale.val);
    }
  };

const LineToolClass = toolOf(annotationShapes.line, measureLabels.line);
const BoxToolClass = toolOf(annotationShapes.box, measureLabels.box);

/** Draws a line whose real length the host asks for, to find the sheet's scale. */
class UnitToolClass extends LineToolClass {
  override onFigureAdded(part: BasePartClass): void {
    const [start, end] = part.getHelpPoints() as [Point, Point];
    this.engine.bus.trig(PlanEvents.unit.onAdded, getDistance(start, end));
  }
}

/** The group of the tools that draw `measureParts`. They snap to the figures of the sheet. */
export function addMeasureTools(engine: Engine): void {
  const shared = { group: 'measure', magnito: true };
  engine.tools.create(BaseToolGroupClass, { name: 'measure' });
  AnnoBaseClass.pushTool(engine, LineToolClass, { ...shared, name: 'anno-mea-line' });
  AnnoBaseClass.pushTool(engine, BoxToolClass, { ...shared, name: 'anno-mea-box' });
  // Not an annotation: it is not stored, and whoever drew it may remove it.
  AnnoBaseClass.pushTool(engine, UnitToolClass, { ...shared, name: 'anno-mea-unit', type: 'measure-unit' });
}
