import { ANNOTATION_CONST } from '~/entities/annotation/ANNOTATION_CONST';
import type { Engine } from '../engine/Engine';
import type { ToolClass } from '../tools/BaseToolClass';
import { BaseToolGroupClass } from '../tools/BaseToolGroupClass';
import { AnnoBaseClass } from './AnnoBaseClass';
import type { AnnotationShape } from './AnnotationShape';
import { annotationShapes } from './annotationShapes';
import { PenToolClass } from './PenToolClass';
import { ShapeToolClass } from './ShapeToolClass';

const { TYPE } = ANNOTATION_CONST;
const { arrow, box, circle, cloud, cross, line } = annotationShapes;

/** With `keepsZoom` the figure stores the zoom, so that an arrowhead or scallop keeps the size it was drawn with. */
const toolOf = (shape: AnnotationShape, { keepsZoom = false } = {}): ToolClass =>
  class extends ShapeToolClass {
    protected readonly shape = shape;

    override onMouseEnd(): void {
      if (keepsZoom) this.points[0]!.scale = this.engine.scale.val;
      super.onMouseEnd();
    }
  };

const TOOLS: Readonly<Record<string, ToolClass>> = {
  arrow: toolOf(arrow, { keepsZoom: true }),
  box: toolOf(box),
  circle: toolOf(circle),
  cloud: toolOf(cloud, { keepsZoom: true }),
  cross: toolOf(cross),
  line: toolOf(line),
  pen: PenToolClass,
};

/** The layer and the group of annotations, with the tools that draw `shapeParts`. */
export function addShapeTools(engine: Engine): void {
  engine.layers.addLayer(TYPE, TYPE);
  engine.tools.create(AnnoBaseClass, { name: 'anno-base', type: TYPE, visible: false });
  engine.tools.create(BaseToolGroupClass, { name: 'anno' });
  for (const [title, Tool] of Object.entries(TOOLS))
    AnnoBaseClass.pushTool(engine, Tool, { name: `anno-${title}`, title });
}
