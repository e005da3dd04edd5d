import type { DomCanvasCtrl } from '../drawing/DomCanvasCtrl';
import type { DrawingArea } from '../drawing/DrawingArea';
import type { DrawingCtrl } from '../drawing/DrawingCtrl';
import type { DrawingStyles } from '../drawing/DrawingStyles';
import type { Editor } from '../editor/Editor';
import type { Magnito } from '../editor/Magnito';
import type { Tooltip } from '../editor/Tooltip';
import type { ZoomWindow } from '../editor/ZoomWindow';
import type { CrossingHelper } from '../elements/CrossingHelper';
import type { ElementsCtrl } from '../elements/ElementsCtrl';
import type { HoverManager } from '../elements/HoverManager';
import type { LayerManager } from '../elements/LayerManager';
import type { SelectManager } from '../elements/SelectManager';
import type { KeyboardInput } from '../input/KeyboardInput';
import type { PointerInput } from '../input/PointerInput';
import type { WheelInput } from '../input/WheelInput';
import type { HoverMeaHelper } from '../measure/HoverMeaHelper';
import type { Measure } from '../measure/Measure';
import type { FigureLooks } from '../parts/FigureLooks';
import type { Models } from '../parts/Models';
import type { PartRegistry } from '../parts/PartRegistry';
import type { SelectionLook } from '../parts/SelectionLook';
import type { TextRuler } from '../parts/TextRuler';
import type { ScenarioClass } from '../scenarios/FenpointBaseScenarioClass';
import type { ScenarioControl } from '../scenarios/ScenarioControl';
import type { ChunkManager } from '../sheet/ChunkManager';
import type { FileRequester } from '../sheet/FileRequester';
import type { SheetLoader } from '../sheet/SheetLoader';
import type { SheetRequester } from '../sheet/SheetRequester';
import type { ToolRegistry } from '../tools/ToolRegistry';
import type { EngineLogger, LogSwitches } from '../utils/EngineLogger';
import type { EngineUtils } from '../utils/EngineUtils';
import type { Canvases } from '../view/Canvases';
import type { MiniMap } from '../view/MiniMap';
import type { Offset } from '../view/Offset';
import type { Scale } from '../view/Scale';
import type { ZoomCtrl } from '../view/ZoomCtrl';
import type { ConfigBlocks } from './ConfigBlocks';
import type { Registry } from './createRegistry';
import type { ClassRegistry } from './makeClassRegistry';
import type { EngineBus } from './EngineBus';
import type { EngineConfig, StartOptions } from './EngineConfig';
import type { EngineDom } from './EngineDom';
import type { EngineInterface } from './EngineInterface';
import type { EngineProfile } from './EngineProfile';
import type { EventPublisher } from './EventPublisher';
import type { PublicApi } from './PublicApi';
import type { UndoHistory } from './UndoHistory';

/** A component's hooks for the engine's start and stop. Without `stop`, `start` runs only the first time. */
export interface EngineComponent {
  start?(): void;
  stop?(): void;
}

/**
 * Every component by the name under which the others find it. A profile with components of its own adds them here with
 * `declare module`, as optional members, because other engines lack them.
 */
export interface EngineComponents {
  utils: EngineUtils;
  configBlocks: ConfigBlocks;
  dom: EngineDom;
  operations: EngineInterface;
  published: EventPublisher;
  history: UndoHistory;
  mouse: PointerInput;
  wheel: WheelInput;
  keyboard: KeyboardInput;
  scale: Scale;
  offset: Offset;
  parts: PartRegistry;
  texts: TextRuler;
  looks: FigureLooks;
  canvas: Canvases;
  selectionLook: SelectionLook;
  crossing: CrossingHelper;
  layers: LayerManager;
  gesture: DomCanvasCtrl;
  elements: ElementsCtrl;
  selection: SelectManager;
  hover: HoverManager;
  drawing: DrawingCtrl;
  models: Models;
  area: DrawingArea;
  styles: DrawingStyles;
  zoomCtrl: ZoomCtrl;
  miniMap: MiniMap;
  files: FileRequester;
  requests: SheetRequester;
  chunks: ChunkManager;
  loader: SheetLoader;
  tooltip: Tooltip;
  scenario: ScenarioControl;
  toolScenarios: ClassRegistry<ScenarioClass>;
  magnito: Magnito;
  zoomWindow: ZoomWindow;
  measure: Measure;
  labels: HoverMeaHelper;
  editor: Editor;
  tools: ToolRegistry;
}

/**
 * One drawing engine. Its components, figures and tools reach each other only through this object, so that several
 * engines can run on one page.
 */
export interface Engine extends Readonly<EngineComponents> {
  readonly profile: EngineProfile;
  /** Empty while the engine is stopped. */
  readonly config: EngineConfig;
  readonly bus: EngineBus;
  /** The events for hosts, under the names that `published` gives them. */
  readonly userBus: EngineBus;
  /** The public API. It can also be called as a function, a registry in which hosts store values with the engine. */
  readonly api: PublicApi & Registry;
  readonly logSwitches: LogSwitches;
  readonly log: (name: string) => EngineLogger;
  isStopped(): boolean;
  start(options: StartOptions): void;
  stop(): void;
}
