import { clearObject } from '~/kernel/values/objects/clearObject';
import type { Clip } from '../elements/Clip';
import type { Engine } from '../engine/Engine';
import { guid } from '../engine/guid';
import { LayerNames } from '../elements/LayerNames';
import { areBoxesCrossing, type Box, emptyBox, widenBox } from './Box';
import type { DrawOptions, DrawParams } from './DrawOptions';
import type { PartData, Point } from './FigureData';
import { type Handling, usualHandling } from './Handling';
import { PartAccess } from './PartAccess';
import type { PartParams } from './PartClass';
import { boxAround, turnPoints } from './turnPoints';

const USUAL_LOOK: DrawParams = { lineJoin: 'miter' };
const [OUT_OF_VIEW, PARTLY_IN_VIEW, WHOLLY_IN_VIEW] = [10, 20, 21];

const USUAL_OPTIONS: DrawOptions = {};

/**
 * A figure on the sheet, made from a plain record. The constructor calls `prepareParams`, `initBase` and `init` before
 * a subclass's field initialisers run, so subclasses `declare` their fields and set them there.
 */
export class BasePartClass<Data extends PartData = PartData> {
  /** Selects the hit test. */
  pointType = 'poly';
  hover = true;
  priorityHover = 0;
  hasSelection = false;
  editing = false;
  /** The position among the figures that were added to the sheet, or -1. */
  index = -1;
  layerGroup: string = LayerNames.CONST_DEFAULT_GROUP_LAYER;
  layerName: string = LayerNames.CONST_UNDEFINED_LAYER;
  visible = true;
  protected drawParams = USUAL_LOOK;
  protected helpPoints: readonly Point[] = [];
  protected readonly bbox = emptyBox();
  private handling = usualHandling;
  private canBeDrawn = true;
  private isInEditMode = false;
  private isSelected = false;
  private register: Map<string, BasePartClass> | undefined;

  /** Returns whether the figure is to be filled, and if so sets the context's `fillStyle`. */
  static setFillStyle(ctx: CanvasRenderingContext2D, params: DrawParams, options: DrawOptions): boolean {
    if (!params.filled && !options.fillStyle) return false;
    ctx.fillStyle = options.fillStyle || params.fillStyle || 'transparent';
    return true;
  }

  static getLineJoin = (params: DrawParams, options: DrawOptions): CanvasLineJoin =>
    options.lineJoin || params.lineJoin;

  static getStrokeStyle = (params: DrawParams, options: DrawOptions): string =>
    options.strokeStyle || params.strokeStyle || 'transparent';

  constructor(
    protected readonly engine: Engine,
    protected readonly figure: Data,
    params: PartParams = {},
  ) {
    this.prepareParams(params);
    this.initBase(figure, params);
    this.init(figure, params);
  }

  get A_DRAW() {
    return PartAccess.ACCESS_DRAW;
  }

  get A_EDIT_MODE() {
    return PartAccess.ACCESS_EDIT_MODE;
  }

  get A_SELECT() {
    return PartAccess.ACCESS_SELECT;
  }

  get layerNameLower(): string {
    return this.layerName.toLowerCase();
  }

  /** Subclasses change the parameters here, before they are read. */
  prepareParams(_params: PartParams): void {}

  initBase({ angle }: Data, params: PartParams): void {
    if (!params.isNamedLate) this.getId();
    this.hover = params.hover !== false;
    this.priorityHover = params.priorityHover || 0;
    this.hasSelection = Boolean(params.drawSelection);
    this.editing = params.editing === true;
    if (angle || params.scaling || params.rotating) {
      this.handle({ angle: angle || 0, canScale: params.scaling === true, canRotate: params.rotating === true });
    }
    if (params.layerGroup) this.layerGroup = params.layerGroup;
    if (params.layerName) this.layerName = params.layerName;
  }

  /** Subclasses build their shape here and end with `initBoundingBox`. */
  init(_figure: Data, _params: PartParams): void {}

  data(): Data {
    this.getId();
    return this.figure;
  }

  setId(id: string): void {
    this.figure.id = id;
  }

  getId(): string {
    if (this.figure.id) return this.figure.id;
    this.figure.id = guid();
    this.register?.set(this.figure.id, this);
    return this.figure.id;
  }

  /** Adds the figure to `register` under its id: now, or as soon as it gets one. */
  enterInto(register: Map<string, BasePartClass>): void {
    if (this.figure.id) register.set(this.figure.id, this);
    else this.register = register;
  }

  /** Sets the points that bound the shape before it is turned. Hit tests and snapping use them too. */
  initBoundingBox(points: readonly Point[]): void {
    this.resetBox();
    for (const point of points) widenBox(this.bbox, point);
    const { angle } = this.handling;
    this.helpPoints = angle ? turnPoints(points, angle, this.bbox) : points;
    this.engine.canvas.processModelBbox(this.getExtent());
  }

  /** The box of the shape before it is turned. */
  getBoundingBox(): Box {
    return this.bbox;
  }

  /** The box of the shape as it is seen. */
  getSeenBox(): Box {
    return this.handling.angle ? boxAround(this.getHelpPoints()) : this.getBoundingBox();
  }

  /** What the figure adds to the size of the model. It must not depend on the view. */
  getExtent(): Box {
    return this.getBoundingBox();
  }

  /** The box that the figure paints in, not counting the width of its lines. */
  getPaintBox(): Box {
    return this.handling.angle ? this.getSeenBox() : this.bbox;
  }

  getHelpPoints(): readonly Point[] {
    return this.helpPoints;
  }

  getScreenBounds(): Box {
    return this.updateScreenBbox();
  }

  updateScreenBbox(): Box {
    const { canvas, scale } = this.engine;
    const { minx, miny, maxx, maxy, w, h } = this.getBoundingBox();
    const start = canvas.getRetransformedPoint(minx, miny);
    const end = canvas.getRetransformedPoint(maxx, maxy);
    return { minx: start.x, miny: start.y, maxx: end.x, maxy: end.y, w: w * scale.val, h: h * scale.val };
  }

  updateBboxByPoints(box: Box, points: readonly Point[]): void {
    for (const point of points) widenBox(box, point);
  }

  canDraw(): boolean {
    return this.visible && this.canBeDrawn;
  }

  /** A figure that touches the edge of the view, from either side, is partly in it. */
  getDrawAreaCode(): number {
    const [box, view] = [this.getSeenBox(), this.engine.canvas.bbox];
    if (!areBoxesCrossing(box, view)) return OUT_OF_VIEW;
    const isInside = box.minx > view.minx && box.maxx < view.maxx && box.miny > view.miny && box.maxy < view.maxy;
    return isInside ? WHOLLY_IN_VIEW : PARTLY_IN_VIEW;
  }

  /** Draws the figure when some of it is in view. */
  predraw(): boolean {
    if (!this.canDraw() || this.getDrawAreaCode() === OUT_OF_VIEW) return false;
    this.draw(USUAL_OPTIONS);
    return true;
  }

  /** Paints on `engine.canvas.buffCtx`, in units of the plan. */
  draw(_options: DrawOptions): void {}

  /**
   * Returns the look if the figure is only lines in one opaque color. Consecutive figures with the same look are
   * stroked together through `addPath` instead of `draw`, in half the time.
   */
  getLineLook(): DrawParams | undefined {
    return undefined;
  }

  addPath(_ctx: CanvasRenderingContext2D): void {}

  /** Marks the figure's area as outdated, so that the next drawing repaints it. */
  dropDrawn(): void {
    this.engine.drawing.forget(this);
  }

  updateFigure(_changes: object): void {}

  getDrawParams(): DrawParams {
    return this.drawParams;
  }

  getLineWidth(options: DrawOptions): number {
    return this.engine.scale.lineWidth * (options.lineRatio || 1) * (this.drawParams.lineWidth || 1);
  }

  canFocus(): boolean {
    return false;
  }

  focus(): void {}

  unfocus(): void {}

  canSelect(): boolean {
    return this.hasSelection && this.canDraw();
  }

  canEdit(): boolean {
    return this.editing;
  }

  canScale(): boolean {
    return this.handling.canScale;
  }

  canRotate(): boolean {
    return this.handling.canRotate;
  }

  /** Gets or sets the angle. After a change, the shape has to be built again with `initBoundingBox`. */
  rotationAngle(angle = this.handling.angle): number {
    if (angle !== this.handling.angle) this.handle({ angle });
    return angle;
  }

  inSelectionArea(clip: Clip): boolean {
    return this.canSelect() && this.engine.crossing.detectCrossSelection(this, clip);
  }

  inHoverArea(clip: Clip): boolean {
    return this.hover && this.canDraw() && this.engine.crossing.detectCrossHover(this, clip);
  }

  onHover(): void {}

  /** Measuring figures show their length here. */
  onHoverMea(): void {}

  drawHoverOverflow(): void {
    this.draw(USUAL_OPTIONS);
  }

  drawSelection(): void {
    if (this.canDraw()) this.engine.selectionLook.draw(this);
  }

  isAccessSelect(): boolean {
    return this.isSelected;
  }

  isAccessEdit(): boolean {
    return this.isInEditMode;
  }

  setAccess(name: string, isOn: boolean): void {
    if (name === PartAccess.ACCESS_DRAW) this.canBeDrawn = isOn;
    if (name === PartAccess.ACCESS_EDIT_MODE) this.isInEditMode = isOn;
    if (name === PartAccess.ACCESS_SELECT) this.isSelected = isOn;
  }

  partType(): string | undefined {
    return undefined;
  }

  propDrawSelection(value = this.hasSelection): boolean {
    return (this.hasSelection = value);
  }

  propPointsType(value = this.pointType): string {
    return (this.pointType = value);
  }

  propVisible(value = this.visible): boolean {
    return (this.visible = value);
  }

  propLayerGroup(value = this.layerGroup): string {
    return (this.layerGroup = value);
  }

  /** The name of the editor's mode in which the figure is changed. */
  propEditingMode(mode = this.handling.mode): string {
    if (mode !== this.handling.mode) this.handle({ mode });
    return mode;
  }

  propIndex(value = this.index): number {
    return (this.index = value);
  }

  /** In lower case; `propLayerNameFull` keeps the case. */
  propLayerName(value = this.layerName): string {
    this.layerName = value;
    return this.layerNameLower;
  }

  propLayerNameFull(): string {
    return this.layerName;
  }

  propPriorityHover(): number {
    return this.priorityHover;
  }

  /** Clears all fields, to free memory when an owner still references the figure. It is unusable afterwards. */
  destroy(): void {
    clearObject(this);
  }

  protected handle(changes: Partial<Handling>): void {
    this.handling = { ...this.handling, ...changes };
  }

  protected resetBox(): void {
    const { bbox } = this;
    bbox.minx = bbox.miny = Infinity;
    bbox.maxx = bbox.maxy = -Infinity;
    bbox.w = bbox.h = 0;
  }
}
