import { busEvent, type EventTable, eventTable } from '~/vocabulary/eventTable';
import type { PromptRequest } from '../editor/FenpointPromptEventSender';
import type { KeyboardInput } from '../input/KeyboardInput';
import type { BasePartClass } from '../parts/BasePartClass';
import type { PartData } from '../parts/FigureData';
import type { ObjectRecord } from '../sheet/SheetManifest';
import type { EngineConfig, StartOptions } from './EngineConfig';

/** Only a sheet's objects have `properties`; other figures don't. */
export type TooltipFigure = PartData & Pick<ObjectRecord, 'properties'>;

/** The event tables of the engines' buses, separate from the app's. */
export const engineEventTables = new Map<string, EventTable>();

const events = <Table extends EventTable>(group: string, table: Table) => eventTable(group, table, engineEventTables);

const pointerEvent = busEvent<[event: PointerEvent]>();
const keyEvent = busEvent<[keyboard: KeyboardInput]>();

/** The events between the components of an engine, grouped by who raises them. */
export const EngineEvents = {
  system: events('system', {
    /** A host wants the default tool back. */
    defaultState: busEvent('default-state'),
    domReady: busEvent('domready'),
    start: busEvent(),
    stop: busEvent(),
  }),
  /** Before and after the start options are completed. Listeners may change them. */
  config: events('config-blocks', {
    onBeforeProcess: busEvent<[config: StartOptions | EngineConfig]>('onSp'),
    onAfterProcess: busEvent<[config: StartOptions | EngineConfig]>('onEp'),
  }),
  mouse: events('mouse', {
    down: pointerEvent,
    up: pointerEvent,
    move: pointerEvent,
    leave: pointerEvent,
    tapstart: pointerEvent,
    tapmove: pointerEvent,
    tapend: pointerEvent,
    hold: busEvent(),
    dblTap: busEvent(),
    fingersChanged: busEvent<[fingersBefore: number]>(),
    pitchstart: pointerEvent,
    pitch: pointerEvent,
    pitchin: pointerEvent,
    pitchout: pointerEvent,
    pitchstop: pointerEvent,
    wheelstart: busEvent<[event: MouseEvent]>(),
    wheel: busEvent<[event: MouseEvent]>(),
    wheelstop: busEvent(),
  }),
  keyboard: events('keyboard', { press: keyEvent, down: keyEvent, up: keyEvent }),
  scale: events('scale', {
    onUpdated: busEvent(),
    /** The view was zoomed or fitted, but not by a gesture. */
    onZoomExtend: busEvent(),
  }),
  /** The view was resized. */
  offset: events('offset', { resize: busEvent() }),
  drawing: events('drawing-ctrl', { startDrawing: busEvent(), endDrawing: busEvent() }),
  elements: events('elements-ctrl', {
    addedNewElement: busEvent<[parts: readonly BasePartClass[]]>('addNewEls'),
    /** The list is emptied after the delivery. */
    removedElements: busEvent<[parts: readonly BasePartClass[]]>('removeEls'),
  }),
  selection: events('select-manager', { changed: busEvent() }),
  hover: events('hover-manager', { hovered: busEvent<[parts: readonly BasePartClass[]]>() }),
  scenario: events('scenario-ctrl', {
    scenarioChanged: busEvent<[mode: string]>('sc'),
    scaleStart: busEvent('ss'),
    scaleStop: busEvent('st'),
  }),
  tools: events('editor-tools', {
    notSelected: busEvent<[toolName: string]>('ns'),
    select: busEvent<[toolName: string]>('s'),
    deselect: busEvent<[toolName: string]>('d'),
  }),
  toolsSelect: events('tools-select', { stateChanged: busEvent<[isOn: boolean]>('sc') }),
  tooltip: events('tooltip', {
    onDraw: busEvent<[figure: TooltipFigure]>(),
    /** A figure was tapped that has no tip of its own, but interests the host. */
    onTap: busEvent<[figure: PartData]>(),
  }),
  /** The text tool needs its text. */
  text: events('anno-text', { onPrompt: busEvent<[request: PromptRequest]>(), onPromptCatched: busEvent() }),
  /** All requested files have finished. The values are the result of the last one. */
  requester: events('sheet-requester', { _onAllLoaded: busEvent<[isFailed: boolean, code: number]>('oal') }),
  loader: events('sheet-loader', {
    started: busEvent(),
    loaded: busEvent(),
    /** The load was stopped, or replaced by another. Also raised if it had ended before. */
    stopped: busEvent(),
    error: busEvent<[code: number]>(),
    progress: busEvent<[percent: number]>(),
    /** The length of one unit of the drawing. */
    scaled: busEvent<[length: number | string, unit?: string]>(),
  }),
} as const;
