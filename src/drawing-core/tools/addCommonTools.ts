import type { Engine } from '../engine/Engine';
import { BaseItemToolClass } from './BaseItemToolClass';
import { ScaleToolClass } from './ScaleToolClass';
import { SelectToolClass } from './SelectToolClass';
import { SizeToolClass } from './SizeToolClass';
import { Toolbox } from './Toolbox';

/** The toolbox, with the tools that draw no figures. An engine may bring its own way to select. */
export function addCommonTools(engine: Engine, Select = SelectToolClass): void {
  const { tools } = engine;
  tools.placeForTools('toolbox', new Toolbox(engine));
  tools.create(ScaleToolClass, { name: 'scaleTool', mode: 'view', uiTestId: 'scaleGroupBtn' });
  tools.create(BaseItemToolClass, { name: 'move', mode: 'view', isPrimary: true, title: 'Move' });
  tools.create(Select, { name: 'select', mode: 'select', isPrimary: true, title: 'select' });
  tools.create(SizeToolClass, { name: 'size-tool', mode: 'view', isExtTool: true, title: 'size' });
}
