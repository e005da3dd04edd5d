import type { Engine } from '~/drawing-core/engine/Engine';
import { EngineEvents } from '~/drawing-core/engine/EngineEvents';
import { addCommonTools } from '~/drawing-core/tools/addCommonTools';
import { translateToolbox } from '~/drawing-core/tools/translateToolbox';
import { CafmEvents } from '../engine/CafmEvents';
import { CafmHostEvents } from '../engine/CafmHostEvents';
import { GroupEditClass } from '../editing/GroupEditClass';
import { addMarkTools } from '../marks/addMarkTools';
import { CafmSelectClass } from './CafmSelectClass';
import { ZoomPanel } from './ZoomPanel';
import { ZoomToClass } from './ZoomToClass';

/** Registers all tools of the CAFM engine, in the order of the toolbox. */
export function addCafmTools(engine: Engine): void {
  addCommonTools(engine, CafmSelectClass);
  engine.tools.create(ZoomToClass, { name: 'zoom-to', mode: 'edit', isPrimary: true, title: 'zoom-to' });
  engine.tools.placeForTools('zoomContainer', new ZoomPanel(engine));
  addMarkTools(engine);
  engine.tools.create(GroupEditClass, { name: 'groupEdit', mode: 'edit', title: 'edit' });
  // At each start, because the user may have changed the language.
  engine.bus.on(EngineEvents.system.start, () => translateToolbox(engine));
  engine.published.register(CafmEvents.mark.added, CafmHostEvents.markAdded);
  engine.published.register(CafmEvents.editing.changed, CafmHostEvents.editingEnded);
  engine.published.register(EngineEvents.tooltip.onTap, CafmHostEvents.pinTapped);
}
