import { createEngine } from '~/drawing-core/engine/createEngine';
import type { Toolbox } from '~/drawing-core/tools/Toolbox';
import { findHeaviest } from '~/drawing-core/utils/findHeaviest';
import { planProfile } from './planProfile';
import type { SelectBar } from './tools/SelectBar';

/** The app's single plan engine. Its components are exported below, under the names that the app uses. */
export const FenpointEngine = createEngine(planProfile);

/** The engine's public API, for hosts. */
export const fenPoint = FenpointEngine.api;

export const {
  config: FenpointConfig,
  configBlocks: FenpointConfigBlocks,
  utils: FenpointUtils,
  log: FenpointLogger,
  operations: FenpointInterface,
  userBus: userBroadcast,
  bus: FenpointBroadcast,
  history: FenpointHistory,
  dom: FenpointEngineDom,
  mouse: FenpointMouse,
  keyboard: FenpointKeyboard,
  scale: FenpointScale,
  offset: FenpointOffset,
  canvas: FenpointCanvas,
  zoomCtrl: FenpointZoomCtrl,
  miniMap: FenpointMiniMap,
  parts: FenpointParts,
  selectionLook: FenpointSelectionHelper,
  crossing: FenpointCrossingHelper,
  layers: FenpointLayerManager,
  elements: FenpointElementsCtrl,
  selection: FenpointSelectManager,
  hover: FenpointHoverManager,
  drawing: FenpointDrawingCtrl,
  gesture: FenpointDomCanvasCtrl,
  files: FenpointRequester,
  requests: FenpointSheetRequester,
  chunks: FenpointChunkManager,
  loader: FenpointSheetLoader,
  tooltip: FenpointTooltip,
  scenario: FenpointScenarioControl,
  toolScenarios: ToolsScenarios,
  magnito: FenpointMagnito,
  zoomWindow: FenpointZoomWindow,
  measure: FenpointMeasure,
  labels: FenpointHoverMeaHelper,
  editor: FenpointEditor,
  tools: FenpointTools,
} = FenpointEngine;

export const FenpointSystemEvents = FenpointUtils.systemEvs;
export const FenpointRegisterSingleApiEv = FenpointEngine.published.register.bind(FenpointEngine.published);
export const FenpointModels = FenpointEngine.models.define.bind(FenpointEngine.models);
export const FenpointTopFiveHeavy = () => findHeaviest(FenpointElementsCtrl.getElements());
/** The view never turns. */
export const FenpointRotate = { angle: 0 } as const;

export const FenpointToolbox = FenpointTools.placeForTools('toolbox') as Toolbox;
export const FenpointSelectBar = FenpointEditor.create<SelectBar>('select-bar')!;
