import { addShapeTools } from '~/drawing-core/annotations/addShapeTools';
import { TextToolClass } from '~/drawing-core/annotations/TextToolClass';
import type { Engine } from '~/drawing-core/engine/Engine';
import { addCommonTools } from '~/drawing-core/tools/addCommonTools';
import { addMeasureTools } from '../measuring/addMeasureTools';
import { PlanEvents } from '../PlanEvents';
import { PlanHostEvents } from '../PlanHostEvents';
import { addTaskTools } from '../tasks/addTaskTools';
import { addBimLayers } from '../bim/addBimLayers';
import { ColorToolClass } from './ColorToolClass';
import { SelectBar } from './SelectBar';

/** Registers all tools of the plan engine, in the order of the toolbox. */
export function addPlanTools(engine: Engine): void {
  addCommonTools(engine);
  engine.tools.create(ColorToolClass, { name: 'color-pick', mode: 'view', isExtTool: true, title: 'color picker' });
  addTaskTools(engine);
  addBimLayers(engine);
  addShapeTools(engine);
  TextToolClass.addTo(engine);
  addMeasureTools(engine);
  engine.editor.create('select-bar', new SelectBar(engine));
  engine.published.register(PlanEvents.unit.onAdded, PlanHostEvents.unitAdded);
}
