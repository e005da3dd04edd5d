import type { EventBus } from '~/kernel/base/EventBus';
import type { Measure } from '../measure/Measure';
import type { BasePartClass } from '../parts/BasePartClass';
import { joinBoxes } from '../parts/Box';
import type { PartData, Point } from '../parts/FigureData';
import type { PartParams } from '../parts/PartClass';
import { DomHelper } from '../utils/DomHelper';
import { floorTo2 } from '../view/floorTo2';
import type { Engine } from './Engine';
import type { StartOptions } from './EngineConfig';
import { EngineEvents } from './EngineEvents';
import { STOPPED } from './ExternalCodes';
import { getVersion } from './getVersion';
import { HoldOver } from './HoldOver';

type Callback = () => void;
type Ids = string | readonly string[];
type PartsOrIds = string | readonly (BasePartClass | string)[];

const toIds = (given: PartsOrIds) => [given].flat().map((each) => (typeof each === 'string' ? each : each.getId()));

/** Browsers refuse to read larger pictures. */
const PRINT_SIDE_PX = 8192;

/** The engine's API for hosts. While the engine is stopped, calls do nothing and callbacks are called at once. */
export class PublicApi {
  /** The events that `EventPublisher` passes on. */
  readonly on: EventBus['on'];
  readonly one: EventBus['one'];
  readonly off: EventBus['off'];
  readonly trig: EventBus['trig'];
  readonly aTrig: EventBus['aTrig'];

  constructor(protected readonly engine: Engine) {
    const { userBus } = engine;
    this.on = userBus.on.bind(userBus);
    this.one = userBus.one.bind(userBus);
    this.off = userBus.off.bind(userBus);
    this.trig = userBus.trig.bind(userBus);
    this.aTrig = userBus.aTrig.bind(userBus);
  }

  start(options: StartOptions): this {
    this.engine.start(options);
    return this;
  }

  stop(): this {
    this.engine.stop();
    return this;
  }

  /** Calls back when the page's document is ready. */
  ready(callback: (this: Engine['api']) => void): this {
    this.engine.utils.ready(callback);
    return this;
  }

  version(): ReturnType<typeof getVersion> {
    return getVersion();
  }

  isStopped(): boolean {
    return this.engine.isStopped();
  }

  appendTo(element: HTMLElement): HoldOver {
    const { dom, offset, utils } = this.engine;
    return this.whenDrawn(() => {
      element.append(dom.getBaseElement());
      utils.recalcDom(dom.getBaseElement());
      offset.checkResize();
    });
  }

  /** Takes the view off the page; `appendTo` brings it back. */
  detach(): void {
    const base = this.engine.dom.getBaseElement();
    if (base) DomHelper.moveToFragment(base);
  }

  disableResize(): void {
    this.engine.offset.disableResize();
  }

  enableResize(): void {
    this.engine.offset.enableResize();
  }

  /** Returns a data URL of the picture on the screen. */
  getScreenImage(type?: string): string | undefined {
    return this.isStopped() ? undefined : this.engine.canvas.getScreenImage(type);
  }

  /** Calls back with a data URL of the whole sheet, at the current zoom or as large as `PRINT_SIDE_PX` allows. */
  getPrintImage(callback: (address?: string) => void): void {
    if (this.isStopped()) return callback();
    const { canvas, scale, drawing } = this.engine;
    const side = Math.max(canvas.getModelWidth(), canvas.getModelHeight());
    const picture = drawing.paintModel(Math.min(scale.val, PRINT_SIDE_PX / side));
    callback(picture.toDataURL());
    picture.width = picture.height = 0;
  }

  setDefaultState(): void {
    this.engine.bus.trig(EngineEvents.system.defaultState);
  }

  /** `params` are for tools that can be set, such as the picture that a tool places. */
  selectTool(name: string, params?: object): void {
    if (this.isStopped()) return;
    const { tools } = this.engine;
    tools.selectToolByName(name);
    if (params) tools.setToolParams(params);
  }

  isScenarioSelect(): boolean {
    return this.engine.scenario.getCurrentScenario() === 'select';
  }

  isScenarioEdit(): boolean {
    return this.engine.scenario.getCurrentScenario() === 'edit';
  }

  hideTooltips(): void {
    this.engine.tooltip.hideTip();
  }

  /** Sets how many `planUnit`s one coordinate unit is, and the unit in which lengths are shown. */
  measureScale(scale?: number | string, planUnit?: string, displayUnit?: string): Measure {
    this.engine.measure.setScale(scale, planUnit, displayUnit);
    return this.engine.measure;
  }

  isDrawing(): boolean {
    return this.engine.drawing.isDrawing();
  }

  /** Returns the zoom in percent, after setting it if `percent` is given. */
  zoom(percent?: number, callback?: Callback): number {
    const { scale, zoomCtrl } = this.engine;
    const isNew = percent !== undefined && percent !== scale.val * 100;
    if (this.isStopped() || !isNew) {
      callback?.();
      return this.isStopped() ? 0 : scale.getPercentValue();
    }
    const limited = 100 * scale.limit(percent / 100);
    zoomCtrl.setZoom(Math.round(limited) || limited);
    this.redraw(callback);
    return scale.getPercentValue();
  }

  fitToScreen(): HoldOver {
    return this.whenDrawn(() => this.engine.zoomCtrl.fitToScreen());
  }

  /** Returns the plan's offset, after setting it if `x` and `y` are given. */
  offset(x?: number, y?: number, callback?: Callback): Point {
    if (this.isStopped() || x === undefined || y === undefined) callback?.();
    else {
      this.engine.zoomCtrl.setOffset(x, y);
      this.redraw(callback);
    }
    const { offset } = this.engine;
    return this.isStopped() ? { x: 0, y: 0 } : { x: 0 - offset.x, y: 0 - offset.y };
  }

  /** Brings a rectangle of the plan to the middle of the view, as large as it fits unless a zoom is given. */
  zoomTo({ x, y, w, h }: { x: number; y: number; w: number; h: number }, percent?: number): HoldOver {
    const { offset, scale, zoomCtrl } = this.engine;
    const fitting = floorTo2(Math.min(offset.width / w, offset.height / h));
    const zoom = scale.limit(percent ? percent / 100 : fitting);
    return this.whenDrawn(() => zoomCtrl.centre({ x: x + w / 2, y: y + h / 2 }, zoom));
  }

  /** Zooms to figures. Returns false if none of them is visible. */
  focusElement(ids: Ids, ...rest: [percent?: number | Callback, callback?: Callback]): boolean {
    const [percent, callback] = typeof rest[0] === 'function' ? [undefined, rest[0]] : [rest[0], rest[1]];
    const parts = this.isStopped() ? [] : this.find(ids).filter((part) => part.canDraw());
    if (!parts.length) {
      callback?.();
      return false;
    }
    // Pins have a fixed size on the screen, so their boxes on the plan depend on the zoom. They are measured at 100%.
    this.engine.zoomCtrl.setZoom(100);
    const { minx: x, miny: y, w, h } = joinBoxes(parts.map((part) => part.getBoundingBox()));
    this.zoomTo({ x, y, w, h }, percent).then(function () {
      if (this.isDone) callback?.();
    });
    return true;
  }

  elements(parts?: readonly BasePartClass[]): readonly BasePartClass[] {
    const { elements } = this.engine;
    return parts && !this.isStopped() ? elements.setElements(parts) : elements.getElements();
  }

  redraw(callback?: Callback): void {
    if (this.isStopped()) callback?.();
    else this.engine.drawing.redraw(callback);
  }

  silentMode(isSilent: boolean): void {
    if (!this.isStopped()) this.engine.drawing.silentMode(isSilent);
  }

  /** Adds figures from their records, whose `name` says what they are. */
  addElement(figures: PartData | readonly PartData[], params?: PartParams): void {
    if (this.isStopped()) return;
    const made = [figures].flat().flatMap((figure) => this.makePart(figure, params) ?? []);
    if (made.length) this.engine.elements.add(made);
  }

  /** Takes parts, ids, or a record whose keys are ids. */
  removeElement(given: readonly (BasePartClass | string)[] | Readonly<Record<string, unknown>>): void {
    if (this.isStopped()) return;
    const { elements } = this.engine;
    const list = Array.isArray(given) ? (given as readonly (BasePartClass | string)[]) : Object.keys(given);
    const parts = list.map((item) => (typeof item === 'string' ? elements.getElementById(item) : item));
    const known = parts.filter((part) => part !== undefined);
    if (known.length) elements.remove(known);
  }

  updateElement(id: string, changes: object): void {
    const part = this.isStopped() ? undefined : this.getElementById(id);
    if (!part) return;
    // Both the old and the new place have to be repainted.
    part.dropDrawn();
    part.updateFigure(changes);
    part.dropDrawn();
    this.engine.drawing.draw();
  }

  isElementExist(id: string): boolean {
    return Boolean(this.getElementById(id));
  }

  getElementById(id: string): BasePartClass | undefined {
    return this.engine.elements.getElementById(id);
  }

  reindexPosition(position?: number): number {
    return this.engine.elements.reindexPosition(position);
  }

  /** The index of the sheet's first object among the figures. */
  getPosStartObjects(): number {
    return this.engine.chunks.getPosStartObjects();
  }

  getPosEndObjects(): number {
    return this.engine.chunks.getPosEndObjects();
  }

  reindex(): void {
    if (!this.isStopped()) this.engine.elements.reindex();
  }

  getSelectedElements(): readonly BasePartClass[] | undefined {
    return this.isStopped() ? undefined : this.engine.selection.getSelected();
  }

  getSelectedElementsIds(): readonly string[] | undefined {
    return this.isStopped() ? undefined : this.engine.selection.getSelectedIds();
  }

  selectElements(given: PartsOrIds): void {
    if (this.isStopped()) return;
    this.selectTool('select');
    this.engine.selection.selectElements(toIds(given));
    this.engine.drawing.drawSelection();
  }

  hoverElements(given: PartsOrIds = []): void {
    if (this.isStopped()) return;
    this.hideTooltips();
    this.engine.hover.dropHovers();
    this.engine.hover.hoverElements(toIds(given));
  }

  clearSelection(): void {
    if (this.isStopped()) return;
    this.engine.selection.clear();
    this.engine.drawing.drawForeground();
  }

  setCheckRemoveCb(canRemove: (part: BasePartClass) => unknown): void {
    this.engine.elements.setCheckRemoveCb(canRemove);
  }

  enableCheckRemove(): void {
    this.engine.elements.enableCheckRemove();
  }

  disableCheckRemove(): void {
    this.engine.elements.disableCheckRemove();
  }

  /** Visits the figures that are not fixed: those that were added to the sheet, and what else the engine counts. */
  processDynamicElements(visit: (part: BasePartClass) => void): void {
    if (this.isStopped()) return;
    const { elements } = this.engine;
    for (const part of elements.getElements().slice(elements.getDynamicStart())) visit(part);
  }

  getElementsNearMouse(radiusPx = 3): readonly BasePartClass[] {
    const { canvas, mouse, drawing } = this.engine;
    const clip = canvas.getClip(mouse.x, mouse.y, radiusPx);
    return drawing.getPartsAround(clip).filter((part) => part.inSelectionArea(clip));
  }

  getElementsByMousePos(): readonly BasePartClass[] {
    return this.getElementsNearMouse(0);
  }

  dropElements(): void {
    if (this.isStopped()) return;
    const { elements, canvas } = this.engine;
    elements.drop();
    elements.reindexPosition(0);
    canvas.dropModelBbox();
  }

  historySetMaxStates(count: number): void {
    this.engine.history.setMaxStates(count);
  }

  historyEnable(isEnabled?: boolean): boolean {
    return this.engine.history.enable(isEnabled);
  }

  undo(): void {
    this.engine.history.undo();
  }

  redo(): void {
    this.engine.history.redo();
  }

  /** Makes a change, and resolves when it is on the screen. Rejects if the engine is stopped before. */
  protected whenDrawn(change: () => void): HoldOver {
    const drawn = new HoldOver();
    if (this.isStopped()) return drawn.resolve();
    change();
    this.engine.drawing.redraw(
      () => drawn.resolve(),
      () => drawn.reject(STOPPED),
    );
    return drawn;
  }

  /** One broken record must not keep the others off the sheet. */
  private makePart(figure: PartData, params?: PartParams): BasePartClass | undefined {
    try {
      return figure.name ? this.engine.parts.make(figure.name, figure, params) : undefined;
    } catch (failure) {
      this.engine.log('api').error('a figure cannot be made', figure, failure);
      return undefined;
    }
  }

  private find(ids: Ids): BasePartClass[] {
    return [ids]
      .flat()
      .map((id) => this.getElementById(id))
      .filter((part) => part !== undefined);
  }
}
