import { eventTable } from '~/vocabulary/eventTable';

/** The tables of every engine's bus. They are apart from the app's. */
export const engineEventTables = new Map<string, Record<string, string>>();

const events = <Key extends string>(group: string, codes: Readonly<Record<Key, string>> | readonly Key[]) =>
  eventTable(group, codes, engineEventTables);

/** What the parts of an engine tell each other, by who raises it. Values are given in brackets. */
export const EngineEvents = {
  /** The engine itself; `defaultState`: a host wants the default tool back. */
  system: events('system', { defaultState: 'default-state', domReady: 'domready', start: 'start', stop: 'stop' }),
  /** Before and after the start options are completed (the options, which listeners may change). */
  config: events('config-blocks', { onBeforeProcess: 'onSp', onAfterProcess: 'onEp' }),
  /** PointerInput and WheelInput (the browser's event; `fingersChanged`: the number before). */
  mouse: events('mouse', [
    'down',
    'up',
    'move',
    'leave',
    'tapstart',
    'tapmove',
    'tapend',
    'hold',
    'dblTap',
    'fingersChanged',
    'pitchstart',
    'pitch',
    'pitchin',
    'pitchout',
    'pitchstop',
    'wheelstart',
    'wheel',
    'wheelstop',
  ]),
  /** KeyboardInput (the keyboard record). */
  keyboard: events('keyboard', ['press', 'down', 'up']),
  scale: events('scale', ['onUpdated']),
  /** The view has another size. */
  offset: events('offset', ['resize']),
  drawing: events('drawing-ctrl', ['startDrawing', 'endDrawing']),
  /** ElementsCtrl (the parts; the list of removed ones is emptied afterwards). */
  elements: events('elements-ctrl', { addedNewElement: 'addNewEls', removedElements: 'removeEls' }),
  selection: events('select-manager', ['changed']),
  /** HoverManager (the hovered parts). */
  hover: events('hover-manager', ['hovered']),
  /** The scenario control (`scenarioChanged`: the mode's name). */
  scenario: events('scenario-ctrl', { scenarioChanged: 'sc', scaleStart: 'ss', scaleStop: 'st' }),
  /** The tool registry (a tool's name). */
  tools: events('editor-tools', { notSelected: 'ns', select: 's', deselect: 'd' }),
  toolsSelect: events('tools-select', { stateChanged: 'sc' }),
  /** A tooltip was drawn (the figure's data). */
  tooltip: events('tooltip', ['onDraw']),
  /** No file of the sheet is awaited any more (whether the last one failed, and its code). */
  requester: events('sheet-requester', { _onAllLoaded: 'oal' }),
  /** The sheet loader (`error`: the code, `progress`: percent, `scaled`: the length of a unit of the drawing, and its unit). */
  loader: events('sheet-loader', ['started', 'loaded', 'error', 'progress', 'scaled']),
} as const;
