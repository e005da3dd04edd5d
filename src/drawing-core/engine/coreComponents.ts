import { DomCanvasCtrl } from '../drawing/DomCanvasCtrl';
import { DrawingArea } from '../drawing/DrawingArea';
import { DrawingCtrl } from '../drawing/DrawingCtrl';
import { DrawingStyles } from '../drawing/DrawingStyles';
import { Editor } from '../editor/Editor';
import { Magnito } from '../editor/Magnito';
import { Tooltip } from '../editor/Tooltip';
import { ZoomWindow } from '../editor/ZoomWindow';
import { CrossingHelper } from '../elements/CrossingHelper';
import { ElementsCtrl } from '../elements/ElementsCtrl';
import { HoverManager } from '../elements/HoverManager';
import { LayerManager } from '../elements/LayerManager';
import { SelectManager } from '../elements/SelectManager';
import { KeyboardInput } from '../input/KeyboardInput';
import { PointerInput } from '../input/PointerInput';
import { WheelInput } from '../input/WheelInput';
import { HoverMeaHelper } from '../measure/HoverMeaHelper';
import { Measure } from '../measure/Measure';
import { FigureLooks } from '../parts/FigureLooks';
import { Models } from '../parts/Models';
import { PartRegistry } from '../parts/PartRegistry';
import { SelectionLook } from '../parts/SelectionLook';
import { TextRuler } from '../parts/TextRuler';
import { makeToolsScenarios } from '../scenarios/makeToolsScenarios';
import { ScenarioControl } from '../scenarios/ScenarioControl';
import { ChunkManager } from '../sheet/ChunkManager';
import { FileRequester } from '../sheet/FileRequester';
import { SheetLoader } from '../sheet/SheetLoader';
import { SheetRequester } from '../sheet/SheetRequester';
import { ToolRegistry } from '../tools/ToolRegistry';
import { EngineUtils } from '../utils/EngineUtils';
import { Canvases } from '../view/Canvases';
import { MiniMap } from '../view/MiniMap';
import { Offset } from '../view/Offset';
import { Scale } from '../view/Scale';
import { ZoomCtrl } from '../view/ZoomCtrl';
import { makeConfigBlocks } from './ConfigBlocks';
import { EngineDom } from './EngineDom';
import { EngineInterface } from './EngineInterface';
import type { ComponentMakers } from './EngineProfile';
import { EventPublisher } from './EventPublisher';
import { UndoHistory } from './UndoHistory';

/** The components of every engine, in the order in which they start. */
export const coreComponents = {
  utils: (engine) => new EngineUtils(engine),
  configBlocks: makeConfigBlocks,
  dom: (engine) => new EngineDom(engine),
  operations: (engine) => new EngineInterface(engine),
  published: (engine) => new EventPublisher(engine),
  history: (engine) => new UndoHistory(engine),
  mouse: (engine) => new PointerInput(engine),
  wheel: (engine) => new WheelInput(engine),
  keyboard: (engine) => new KeyboardInput(engine),
  scale: (engine) => new Scale(engine),
  offset: (engine) => new Offset(engine),
  parts: (engine) => new PartRegistry(engine),
  texts: () => new TextRuler(),
  looks: () => new FigureLooks(),
  canvas: (engine) => new Canvases(engine),
  selectionLook: (engine) => new SelectionLook(engine),
  crossing: (engine) => new CrossingHelper(engine),
  layers: (engine) => new LayerManager(engine),
  gesture: (engine) => new DomCanvasCtrl(engine),
  elements: (engine) => new ElementsCtrl(engine),
  selection: (engine) => new SelectManager(engine),
  hover: (engine) => new HoverManager(engine),
  drawing: (engine) => new DrawingCtrl(engine),
  models: (engine) => new Models(engine),
  area: (engine) => new DrawingArea(engine),
  styles: (engine) => new DrawingStyles(engine),
  zoomCtrl: (engine) => new ZoomCtrl(engine),
  miniMap: (engine) => new MiniMap(engine),
  files: (engine) => new FileRequester(engine),
  requests: (engine) => new SheetRequester(engine),
  chunks: (engine) => new ChunkManager(engine),
  loader: (engine) => new SheetLoader(engine),
  tooltip: (engine) => new Tooltip(engine),
  scenario: (engine) => new ScenarioControl(engine),
  toolScenarios: makeToolsScenarios,
  magnito: (engine) => new Magnito(engine),
  zoomWindow: (engine) => new ZoomWindow(engine),
  measure: (engine) => new Measure(engine),
  labels: (engine) => new HoverMeaHelper(engine),
  // Last, and in this order: the registry's start selects the default tool, so the editor must be subscribed by then.
  editor: (engine) => new Editor(engine),
  tools: (engine) => new ToolRegistry(engine),
} satisfies Partial<ComponentMakers>;
