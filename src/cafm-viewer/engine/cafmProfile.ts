/*
 * Assembles the settings and factories from which an engine for CAFM drawings is built. Its
 * components and parts start from the shared core sets and are then extended, with the mark parts
 * spread last, so that they win over any part of the same key. Each component factory receives the
 * engine that the component will belong to. The file cache is made once, when this module is
 * loaded, so engines built from this profile share it.
 */
import { coreComponents } from '~/drawing-core/engine/coreComponents';
import type { EngineProfile } from '~/drawing-core/engine/EngineProfile';
import { coreParts } from '~/drawing-core/parts/coreParts';
import { FileCache } from '~/kernel/downloads/FileCache';
import { BatchRunner } from '../batches/BatchRunner';
import { MarkPictures } from '../marks/MarkPictures';
import { markParts } from '../marks/markParts';
import { CafmObjectClass } from '../objects/CafmObjectClass';
import { TextGroupClass } from '../objects/TextGroupClass';
import { CafmImageClass } from '../parts/CafmImageClass';
import { CafmTextClass } from '../parts/CafmTextClass';
import { ThemeManager } from '../themes/ThemeManager';
import { addCafmTools } from '../tools/addCafmTools';
import { CafmApi } from './CafmApi';
import { CafmElementsCtrl } from './CafmElementsCtrl';
import { CafmTooltip } from './CafmTooltip';
import { CafmZoomCtrl } from './CafmZoomCtrl';
import { getRegistered } from './getRegistered';
import { LoadIndicator } from './LoadIndicator';

/** The engine that shows drawings of buildings in use, with objects that can be selected and marks by their kind. */
export const cafmProfile: EngineProfile<CafmApi> = {
  logPrefix: ':fp:#',
  components: {
    ...coreComponents,
    // These have to stay below the spread of the core components: where a key occurs in both, the
    // later entry is the one that counts.
    elements: (engine) => new CafmElementsCtrl(engine),
    tooltip: (engine) => new CafmTooltip(engine),
    zoomCtrl: (engine) => new CafmZoomCtrl(engine),
    pictures: (engine) => new MarkPictures(engine),
    themes: (engine) => new ThemeManager(engine),
    batch: (engine) => new BatchRunner(engine),
    loadIndicator: (engine) => new LoadIndicator(engine),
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
  addTools: addCafmTools,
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
