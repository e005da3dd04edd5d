/*
 * Builds the registry through which hosts reach an engine's components by name. Most entries hand
 * out a component or helper as it is, while the functions above the registry adapt those that
 * hosts use in a special way: classes called without `new`, components that are themselves
 * callable, and a canvas that also zooms. The entries are read from the engine once, when the
 * registry is built, so the components must exist by then, and one that is replaced later is not
 * picked up. Themes may be missing, in which case there is no theme module either.
 */
import { AnimateControl } from '~/drawing-core/engine/AnimateControl';
import type { Engine } from '~/drawing-core/engine/Engine';
import { ExternalCodes } from '~/drawing-core/engine/ExternalCodes';
import { HoldOver } from '~/drawing-core/engine/HoldOver';
import { Portion } from '~/drawing-core/engine/Portion';
import { FenpointPromptEventSender } from '~/drawing-core/editor/FenpointPromptEventSender';
import { FenpointToolsHelper } from '~/drawing-core/annotations/FenpointToolsHelper';
import { adaptiveSort } from '~/drawing-core/utils/adaptiveSort';
import { DomHelper } from '~/drawing-core/utils/DomHelper';
import { getTimeInterval, makeTimeInfo } from '~/drawing-core/utils/makeTimeInfo';
import { CanvasEl } from '~/drawing-core/view/CanvasEl';
import { CanvasHelper } from '~/drawing-core/view/CanvasHelper';
import { ANNOTATION_CONST } from '~/entities/annotation/ANNOTATION_CONST';
import { ImageLoader } from '~/kernel/images/ImageLoader';
import { makeThemeModule } from '../themes/makeThemeModule';

/**
 * Parameters of type `never` let a class with any constructor signature match.
 */
type AnyClass = new (...args: never[]) => object;

/** Hosts make objects of these classes with and without `new`. */
const callable = <Class extends AnyClass>(Made: Class): Class =>
  new Proxy(Made, { apply: (_target, _this, args) => Reflect.construct(Made, args) as object });

/** Hosts call the component itself, which runs its method `call`. */
const callableAs = <Component extends object, Name extends keyof Component>(component: Component, call: Name) =>
  new Proxy((component[call] as () => unknown).bind(component), {
    // The proxy's target is only the bound method, so members have to be read from the component
    // instead.
    get: (_target, key) => {
      // No receiver is passed, so getters run with the component as `this`, not the proxy.
      const member: unknown = Reflect.get(component, key);
      // Methods are bound because a host calls them on the proxy, which would otherwise become
      // their `this`. Each read makes a new function, so two reads of the same method are not
      // equal.
      return typeof member === 'function' ? (member.bind(component) as unknown) : member;
    },
  }) as Component & Component[Name];

/** Hosts find the editor's modules by calling it: `editor('area')`. */
function getEditor({ editor, tools }: Engine) {
  // Made once per editor, so that repeated lookups of `tools` give the same object.
  const callableTools = callableAs(tools, 'create');
  // Only a plain lookup of `tools` is answered here. With a module as second argument, that name
  // goes to `editor.create` like the others.
  const find = (name: string, module?: unknown) =>
    name === 'tools' && !module ? callableTools : editor.create(name, module);
  // The arrow functions keep `editor` as `this`, even if a host detaches them.
  return Object.assign(find, { startDraw: () => editor.startDraw(), stopDraw: () => editor.stopDraw() });
}

/** Hosts also zoom and pan by the canvas. */
function getCanvas({ canvas, zoomCtrl }: Engine) {
  // This changes the engine's own canvas and returns that same object, so the added members are
  // seen wherever the canvas is used, and replace any of the same name.
  return Object.assign(canvas, {
    zoom: (value?: number) => zoomCtrl.zoom(value),
    setZoom: (percent: number) => zoomCtrl.setZoom(percent),
    setOffset: (x: number, y: number) => zoomCtrl.setOffset(x, y),
    fitToScreen: () => zoomCtrl.fitToScreen(),
  });
}

/**
 * Wraps `putEvents` so that the first call also logs a notice of deprecation. The flag lives in
 * this closure, so the notice comes once per registry, not once per page.
 */
function getEventStorage({ bus, log }: Engine) {
  let isTold = false;
  return new Proxy(bus.putEvents, {
    apply: (putEvents, _this, args) => {
      if (!isTold)
        log('ev-storage').info('ev-storage is deprecated, use broadcast.events("evsNamespace", {evs...}) instead.');
      isTold = true;
      // `putEvents` gets no `this` here, so it must not depend on one.
      return Reflect.apply(putEvents, undefined, args) as unknown;
    },
  });
}

/** The engine's components under the names by which hosts look them up: `cafmFenPoint('sheet-loader')`. */
export const getRegistered = (engine: Engine) => ({
  config: engine.config,
  'ev-storage': getEventStorage(engine),
  broadcast: engine.bus,
  'config-blocks': engine.configBlocks,
  codes: ExternalCodes,
  'time-interval': getTimeInterval,
  logger: engine.log,
  utils: engine.utils,
  'time-info': makeTimeInfo,
  'animate-ctrl-class': callable(AnimateControl),
  holdover: callable(HoldOver),
  sorting: { adaptiveSort },
  'dom-helper': DomHelper,
  'engine-dom': engine.dom,
  history: engine.history,
  portion: callable(Portion),
  mouse: engine.mouse,
  scale: engine.scale,
  offset: engine.offset,
  /** The view never turns. */
  rotate: { angle: 0 },
  'canvas-helper': CanvasHelper,
  'canvas-el': callable(CanvasEl),
  canvas: getCanvas(engine),
  'hover-manager': engine.hover,
  'layer-manager': engine.layers,
  'select-manager': engine.selection,
  'scenario-ctrl': engine.scenario,
  'move-ctrl': engine.scenario.moves,
  'elements-ctrl': engine.elements,
  'dom-canvas-ctrl': engine.gesture,
  'drawing-ctrl': engine.drawing,
  interface: engine.operations,
  parts: engine.parts.define.bind(engine.parts),
  'selection-helper': engine.selectionLook,
  models: engine.models.define.bind(engine.models),
  'user-api-events': engine.published.register.bind(engine.published),
  userBroadcast: engine.userBus,
  keyboard: engine.keyboard,
  'zoom-window': engine.zoomWindow,
  cache: callableAs(engine.profile.sheets!.cache!, 'setMod'),
  'image-loader-class': callable(ImageLoader),
  requester: engine.files,
  'sheet-requester': engine.requests,
  'chunk-manager': engine.chunks,
  'sheet-loader': engine.loader,
  tooltip: engine.tooltip,
  'prompt-event-sender': FenpointPromptEventSender.bind(undefined, engine),
  editor: getEditor(engine),
  magnito: engine.magnito,
  'anno-const': { ...ANNOTATION_CONST, LAYER_NAME: 'def' },
  measure: engine.measure,
  'tools-helper': FenpointToolsHelper,
  batch: engine.batch,
  'theme-manager': engine.themes,
  'theme-module': engine.themes && makeThemeModule(engine.themes),
});
