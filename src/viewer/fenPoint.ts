import { createEngine } from '~/drawing-core/engine/createEngine';
import type { Toolbox } from '~/drawing-core/tools/Toolbox';
import { planProfile } from './planProfile';
import type { SelectBar } from './tools/SelectBar';

/** The one plan engine of the app; its components follow, under the names by which the app knows them. */
export const FenpointEngine = createEngine(planProfile);

/** What hosts use of it. */
export const fenPoint = FenpointEngine.api;

export const {
  config: FenpointConfig,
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

export const FenpointToolbox = FenpointTools.placeForTools('toolbox') as Toolbox;
export const FenpointSelectBar = FenpointEditor.create<SelectBar>('select-bar')!;
