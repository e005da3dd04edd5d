import { coreComponents } from '~/drawing-core/engine/coreComponents';
import type { Engine } from '~/drawing-core/engine/Engine';
import { EngineEvents } from '~/drawing-core/engine/EngineEvents';
import type { EngineProfile } from '~/drawing-core/engine/EngineProfile';
import { coreParts } from '~/drawing-core/parts/coreParts';
import { addCommonTools } from '~/drawing-core/tools/addCommonTools';
import { FileCache } from '~/kernel/downloads/FileCache';
import { addMarkTools } from '../marks/addMarkTools';
import { MarkPictures } from '../marks/MarkPictures';
import { markParts } from '../marks/markParts';
import { CafmObjectClass } from '../objects/CafmObjectClass';
import { TextGroupClass } from '../objects/TextGroupClass';
import { CafmImageClass } from '../parts/CafmImageClass';
import { CafmTextClass } from '../parts/CafmTextClass';
import { ThemeManager } from '../themes/ThemeManager';
import { CafmApi } from './CafmApi';
import { CafmElementsCtrl } from './CafmElementsCtrl';
import { CafmEvents } from './CafmEvents';
import { CafmHostEvents } from './CafmHostEvents';
import { CafmTooltip } from './CafmTooltip';
import { CafmZoomCtrl } from './CafmZoomCtrl';
import { getRegistered } from './getRegistered';

function addTools(engine: Engine): void {
  addCommonTools(engine);
  addMarkTools(engine);
  engine.published.register(CafmEvents.mark.added, CafmHostEvents.markAdded);
  engine.published.register(EngineEvents.tooltip.onTap, CafmHostEvents.pinTapped);
}

/** The engine that shows drawings of buildings in use, with objects that can be selected and marks by their kind. */
export const cafmProfile: EngineProfile<CafmApi> = {
  logPrefix: ':fp:#',
  components: {
    ...coreComponents,
    elements: (engine) => new CafmElementsCtrl(engine),
    tooltip: (engine) => new CafmTooltip(engine),
    zoomCtrl: (engine) => new CafmZoomCtrl(engine),
    pictures: (engine) => new MarkPictures(engine),
    themes: (engine) => new ThemeManager(engine),
  },
  Api: CafmApi,
  registered: getRegistered,
  parts: {
    ...coreParts,
    text: CafmTextClass,
    image: CafmImageClass,
    defObject: CafmObjectClass,
    'text-group': TextGroupClass,
    ...markParts,
  },
  addTools,
  sheets: {
    parallelRequests: 6,
    // Never filled: without one, pictures would be looked for among the plans that are kept on a phone.
    cache: new FileCache(),
    loadsAllChunks: true,
    registersAllLayers: false,
    stopsAtMissingChunk: true,
  },
  isTopmostFirst: true,
};
