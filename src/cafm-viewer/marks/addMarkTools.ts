import { AnnoBaseClass } from '~/drawing-core/annotations/AnnoBaseClass';
import { addShapeTools } from '~/drawing-core/annotations/addShapeTools';
import { TextToolClass } from '~/drawing-core/annotations/TextToolClass';
import type { Engine } from '~/drawing-core/engine/Engine';
import { ImageClass } from './ImageClass';
import { PolygonClass } from './PolygonClass';

/** The tools with which users draw on the drawings of buildings. */
export function addMarkTools(engine: Engine): void {
  addShapeTools(engine);
  AnnoBaseClass.pushTool(engine, PolygonClass, { name: 'anno-polygon', title: 'polygon' });
  TextToolClass.addTo(engine);
  AnnoBaseClass.pushTool(engine, ImageClass, { name: 'anno-image', title: 'image' });
}
