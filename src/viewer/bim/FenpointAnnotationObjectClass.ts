import { colorToStr } from '~/drawing-core/engine/colorToStr';
import type { CirclePart } from '~/drawing-core/elements/CrossingHelper';
import type { DrawOptions } from '~/drawing-core/parts/DrawOptions';
import type { Point } from '~/drawing-core/parts/FigureData';
import { FigureWithHoverClass } from '~/drawing-core/parts/FigureWithHoverClass';
import type { PartParams } from '~/drawing-core/parts/PartClass';
import type { ObjectRecord } from '~/drawing-core/sheet/SheetManifest';
import { NO_STATUS, SELECTABLE_AREA } from './BIM_CONST';
import { FenpointBimColors } from './FenpointBimColors';

const GROUP = 'objects';
const POINT_PRIORITY = 10;
/** The outline of a status has to stand out from the lines of the drawing. */
const STATUS_LINE_WIDTH = 4;

const FILLS = {
  point: 'rgba(0, 255, 0, 0.5)',
  hoveredPoint: 'rgba(255, 0, 0, 0.5)',
  area: 'rgba(0, 255, 255, 0.4)',
  hoveredArea: 'rgba(255, 255, 0, 0.4)',
} as const;

/** An object of the building's model. Its status has a color, and a layer in place of the sheet's own. */
export class FenpointAnnotationObjectClass extends FigureWithHoverClass implements CirclePart {
  /** Set these from outside, then call `updateElement`. */
  declare status: string | undefined;
  declare statusCompletedDate: number | undefined;
  declare statusAcceptedDate: number | undefined;
  /** The layer that the sheet gives it. */
  declare private defaultLayer: string;
  /** Set for an object that is only a point on the sheet. */
  declare private circle: (Point & { r: number }) | undefined;

  private get object(): ObjectRecord {
    return this.figure as ObjectRecord;
  }

  override toString(): string {
    return 'defObjectClass';
  }

  override initBase(figure: ObjectRecord, params: PartParams): void {
    super.initBase(figure, { ...params, layerGroup: GROUP });
    this.defaultLayer = this.layerName;
  }

  override init(figure: ObjectRecord): void {
    super.init(figure);
    this.hasSelection = true;
    if (figure.type === SELECTABLE_AREA) this.pointType = SELECTABLE_AREA;
    if (figure.type === '') this.becomeCircle();
  }

  override partType(): string {
    return GROUP;
  }

  getCenterPoint(): Point {
    const { x, y } = this.circle ?? { x: 0, y: 0 };
    return { x, y };
  }

  getRadius(): number {
    return this.circle?.r ?? 0;
  }

  getInternalRadius(): number {
    return 0;
  }

  /** Shows the status that was set. */
  override updateFigure(): void {
    const { status } = this;
    if (!status) return;
    const strokeStyle = FenpointBimColors.getColorsByStatus(status);
    this.drawParams = { ...this.drawParams, strokeStyle, lineWidth: STATUS_LINE_WIDTH };
    this.propObjectStatus(status);
  }

  propObjectStatus(status?: string): string | undefined {
    if (!status) return this.status;
    this.status = status;
    this.layerName = status === NO_STATUS ? this.defaultLayer : status;
    // A layer that nobody has registered cannot have been hidden.
    this.visible = this.engine.layers.get().get(GROUP)?.get(this.layerName)?.visible ?? true;
    return status;
  }

  override draw(options: DrawOptions): void {
    if (this.circle) this.drawCircle(options);
    else if (options.isSelection || options.isTooltip) super.draw(this.getLitLook(FILLS.area));
    else super.draw(options);
  }

  override onHover(): void {
    if (!this.circle) super.draw(this.getLitLook(FILLS.hoveredArea));
    else if (!this.status) this.fillCircle(FILLS.hoveredPoint);
  }

  /** Areas are filled while they are lit, other objects only get a strong outline. */
  private getLitLook(fill: string): DrawOptions {
    const { config } = this.engine;
    const { status } = this;
    const isArea = this.object.type === SELECTABLE_AREA;
    const fillStyle = isArea ? fill : undefined;
    if (isArea && !status) return { fillStyle };
    const ofStatus = status && status !== NO_STATUS ? FenpointBimColors.getColorsByStatus(status) : undefined;
    const usual = config.bimObjectSelectionColor ? colorToStr(config.bimObjectSelectionColor) : undefined;
    return { fillStyle, lineJoin: 'round', lineRatio: config.lineRatio, strokeStyle: ofStatus ?? usual };
  }

  private drawCircle({ isSelection, isTooltip }: DrawOptions): void {
    if (isSelection || isTooltip || this.drawParams.filled) this.fillCircle(FILLS.point);
  }

  private fillCircle(color: string): void {
    const { x, y, r } = this.circle!;
    const ctx = this.engine.canvas.buffCtx;
    ctx.beginPath();
    ctx.arc(x, y, r, 0, 2 * Math.PI);
    ctx.fillStyle = color;
    ctx.fill();
  }

  private becomeCircle(): void {
    const { minx, miny, w, h } = this.bbox;
    const r = Math.max(w, h) / 2;
    const [x, y] = [minx + w / 2, miny + h / 2];
    this.circle = { x, y, r };
    this.priorityHover = POINT_PRIORITY;
    this.pointType = this.engine.crossing.TYPE_CIRCLE;
    Object.assign(this.bbox, { minx: x - r, miny: y - r, maxx: x + r, maxy: y + r, w: 2 * r, h: 2 * r });
  }
}
