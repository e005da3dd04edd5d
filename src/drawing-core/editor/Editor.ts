import { AnimateControl } from '../engine/AnimateControl';
import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import type { BasePartClass } from '../parts/BasePartClass';
import type { BaseToolClass } from '../tools/BaseToolClass';

const DELETE_KEY = 46;
const ESCAPE_KEY = 27;
const POINTER = '.editor-plugin';
/** The first finger of a pinch may slide this far before the second lands. */
const SLIDE_PX = 24;

const { mouse, keyboard, tools } = EngineEvents;

/** Passes pointer events to the current tool, and creates a figure from what the tool has drawn. */
export class Editor {
  private readonly _modules = new Map<string, unknown>();
  private readonly loop = new AnimateControl(() => this._currentTool?.onToolDrawing());
  protected _currentTool: BaseToolClass | undefined;
  /** True from `startDraw` to `stopDraw`, which may come long after the release. */
  protected _mouseWorks = false;
  protected isPressed = false;
  /** The press has moved further than `SLIDE_PX`, so it is a drawing and not the start of a pinch. */
  private isPastPinchStart = false;

  constructor(protected readonly engine: Engine) {
    this.create('area', engine.area);
    this.create('styles', engine.styles);
    this.create('tools-scenarios', engine.toolScenarios);
    this.create('elements', {
      add: (part: BasePartClass) => engine.elements.add(part),
      remove: (id: string) => engine.api.removeElement([id]),
    });
  }

  start(): void {
    const { bus } = this.engine;
    bus.on(keyboard.down, '.editor', ({ isShift }) => this._currentTool?.getScenario().accurateDrawing(isShift));
    bus.on(keyboard.up, '.editor', () => this.onKeyProcess());
    bus.on(tools.select, '.editor', (name) => this.onToolSelect(name));
    bus.on(tools.deselect, '.editor', () => this.onToolDeselect());
  }

  stop(): void {
    this.dropMode();
    this._currentTool?.onToolDeselect();
    this.stopEditor();
    this.dropCurrentTool();
    this.engine.bus.off('.editor');
  }

  /** Returns the module of a name, after registering `module` if given. */
  create<Module>(name: string, module?: Module): Module | undefined {
    if (module && this._modules.has(name)) this.engine.log('editor').error(`module "${name}" already defined`);
    else if (module) this._modules.set(name, module);
    return this._modules.get(name) as Module | undefined;
  }

  startDraw(): void {
    if (this._mouseWorks) return;
    this._mouseWorks = true;
    this.engine.area.clear();
    this.showZoom();
  }

  /** The drawing is complete: unless the tool refuses it, it becomes a figure. */
  stopDraw(): void {
    const { _currentTool: tool, engine } = this;
    if (!this._mouseWorks) return;
    this.stopEditor();
    if (!tool || engine.isStopped()) return;
    const drawn = tool.createFigureData?.();
    const figure = drawn && tool.processFigureData?.(drawn);
    const part = figure && engine.parts.make(tool.partName(), figure);
    if (!part) return;
    engine.elements.add(part);
    tool.onFigureAdded?.(part);
  }

  showZoom(): void {
    const options = this._currentTool?.params.zoomWindow;
    if (options) this.engine.zoomWindow.show(options);
  }

  hideZoom(): void {
    this.engine.zoomWindow.hide();
  }

  stopEditor(): void {
    this._mouseWorks = false;
    this.hideZoom();
    this.engine.area.clear();
  }

  editMode(): void {
    const { area, zoomWindow, bus } = this.engine;
    zoomWindow.attachDraw(area.attach().place);
    bus.on(mouse.tapstart, POINTER, (event) => this.onMouseTapDown(event));
    // Each `tapmove` is followed by its `move`: with both, a pen would take every point twice.
    bus.on(mouse.move, POINTER, (event) => {
      this.onMouseTapMove(event);
      this._currentTool?.getScenario().onMouseFreeMove(event);
    });
    bus.on(mouse.dblTap, POINTER, () => this.onMouseDblTap());
    bus.on(mouse.tapend, POINTER, (event) => this.onMouseTapUp(event));
    bus.on(mouse.fingersChanged, POINTER, () => this.onFingersChanged());
  }

  dropMode(): void {
    const { area, zoomWindow, bus } = this.engine;
    zoomWindow.detachDraw();
    area.detach();
    bus.off(POINTER);
  }

  setCurrentTool(tool: BaseToolClass | undefined): void {
    this.dropPress();
    this._currentTool = tool;
  }

  dropCurrentTool(): void {
    this.setCurrentTool(undefined);
  }

  onToolSelect(name: string): void {
    this.stopEditor();
    const tool = this.engine.tools.getTool(name);
    if (tool === this._currentTool) return;
    this.setCurrentTool(tool);
    if (!tool) return;
    const { mode = 'view' } = tool.params;
    this.dropMode();
    if (mode === 'select' || mode === 'edit') this.editMode();
    this.engine.scenario.switchScenarios(mode);
  }

  onToolDeselect(): void {
    this.dropCurrentTool();
    this.stopEditor();
    this.engine.scenario.runDefaultScenario();
  }

  onKeyProcess(): void {
    const { keyboard, elements } = this.engine;
    const scenario = this._currentTool?.getScenario();
    scenario?.accurateDrawing(keyboard.isShift);
    if (keyboard.isForOthers()) return;
    if (keyboard.keyCode === DELETE_KEY) void elements.removeSelected();
    if (keyboard.keyCode === ESCAPE_KEY) scenario?.finishDrawing();
  }

  onMouseTapDown(event: Event): void {
    if (!this._currentTool || !(event.target instanceof HTMLCanvasElement)) return;
    if (event instanceof MouseEvent && event.button) return;
    this.isPressed = true;
    this.isPastPinchStart = false;
    this._currentTool.getScenario().onMouseStart(event);
    this.loop.startRender();
  }

  onMouseTapMove(event: Event): void {
    const { isTouch, hasMoved, x, y, tapStartX, tapStartY } = this.engine.mouse;
    this.isPastPinchStart ||= Math.hypot(x - tapStartX, y - tapStartY) > SLIDE_PX;
    // A finger trembles while it taps, which must not turn the tap into a drag.
    if (this.isPressed && this._mouseWorks && (hasMoved || !isTouch))
      this._currentTool?.getScenario().onMouseMove(event);
  }

  onMouseTapUp(event: Event): void {
    if (!this.isPressed) return;
    this.endPress();
    if (this._mouseWorks) this._currentTool?.getScenario().onMouseEnd(event);
  }

  onMouseDblTap(): void {
    if (this.isPressed && this._mouseWorks) this._currentTool?.getScenario().onMouseDblTap();
  }

  /**
   * A second finger soon after the first is a pinch, and cancels the drawing, or only this press if the drawing takes
   * several. A drawing that is well under way continues.
   */
  private onFingersChanged(): void {
    if (!this.isPressed || this.isPastPinchStart || this.engine.mouse.fingers < 2) return;
    this.dropPress();
    if (this._currentTool?.isBetweenPresses?.()) return this.hideZoom();
    this.stopEditor();
    this._currentTool?.onDrawCancel?.();
  }

  private dropPress(): void {
    this.endPress();
    this._currentTool?.getScenario().drop();
  }

  private endPress(): void {
    this.isPressed = false;
    this.loop.stopRender();
  }
}
