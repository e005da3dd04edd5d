import { AnnoBaseClass } from '~/drawing-core/annotations/AnnoBaseClass';
import { addShapeTools } from '~/drawing-core/annotations/addShapeTools';
import { TextToolClass } from '~/drawing-core/annotations/TextToolClass';
import type { Engine } from '~/drawing-core/engine/Engine';
import { translate } from '~/i18n/translate';
import { ImageClass } from './ImageClass';
import { PolygonClass } from './PolygonClass';

class MarkTextClass extends TextToolClass {
  /** The user may have changed the language since the last start. */
  override onStart(): void {
    this.setPlaceholder(translate.getTranslate('viewer.textPlaceholder'));
  }
}

/** The tools with which users draw on the drawings of buildings. */
export function addMarkTools(engine: Engine): void {
  addShapeTools(engine);
  AnnoBaseClass.pushTool(engine, PolygonClass, { name: 'anno-polygon', title: 'polygon' });
  MarkTextClass.addTo(engine);
  AnnoBaseClass.pushTool(engine, ImageClass, { name: 'anno-image', title: 'image' });
}
