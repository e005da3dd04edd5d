import { type ColorValue, colorToStr } from '~/drawing-core/engine/colorToStr';
import type { DrawOptions, DrawParams } from '~/drawing-core/parts/DrawOptions';
import type { PathFigureData, Point } from '~/drawing-core/parts/FigureData';
import { FigureClass } from '~/drawing-core/parts/FigureClass';
import type { PartParams } from '~/drawing-core/parts/PartClass';
import type { ObjectRecord } from '~/drawing-core/sheet/SheetManifest';
import { drawObjectThemes } from '../themes/drawObjectThemes';
import type { ObjectTheme } from '../themes/ObjectTheme';
import { type ObjectProperty, type PropertyRecord, readProperties } from './readProperties';

declare module '~/drawing-core/engine/EngineConfig' {
  interface StartOptions {
    /** Fills the object under the pointer. */
    groupEditColor?: ColorValue;
  }
}

export interface CafmObjectRecord extends ObjectRecord {
  /** The id in the host's own data. Several figures can share it. */
  objId?: string;
  group?: unknown;
  /** "x|y": where the object's label is centred. */
  labelPosition?: string;
  properties?: readonly PropertyRecord[];
}

interface Circle extends Point {
  r: number;
}

const HOVER_COLOR = 'rgba(255, 255, 0, 0.4)';
const DISC_COLOR = 'rgba(0, 255, 0, 0.5)';
const HOVERED_DISC_COLOR = 'rgba(255, 0, 0, 0.5)';
const DISC_PRIORITY = 10;

/** An empty text counts as 0, and one that is no number leaves the coordinate to the middle of the object. */
function readPosition(text: string): Partial<Point> {
  const [x, y] = text.split('|').map((part) => (Number.isNaN(Number(part)) ? undefined : Number(part)));
  return { x, y };
}

/** A room, an area or a device of the building. Selectable objects are discs, seen only when filled. */
export class CafmObjectClass extends FigureClass {
  static readonly G_NAME = 'objects';
  /** The type of the objects that lie over the others, and over the marks that users fill. */
  static readonly SUB_TYPE = 'Selectable Object';

  declare private circle: Circle | undefined;
  declare private group: unknown;
  declare private properties: ObjectProperty[] | undefined;
  declare private labelId: string | undefined;
  declare private ownThemes: readonly ObjectTheme[] | undefined;
  declare private background: string | undefined;

  override initBase(figure: PathFigureData, params: PartParams): void {
    super.initBase(figure, { ...params, drawSelection: true, layerGroup: CafmObjectClass.G_NAME });
  }

  override init(figure: PathFigureData): void {
    super.init(figure);
    const { group, properties } = this.getRecord();
    this.group = group;
    if (properties) this.properties = readProperties(properties);
    if (this.customObjectType() === CafmObjectClass.SUB_TYPE) this.makeDisc();
  }

  customObjectType(): string {
    return this.getRecord().type ?? '';
  }

  customGroup(group = this.group): unknown {
    return (this.group = group);
  }

  customProps(properties?: readonly PropertyRecord[]): readonly ObjectProperty[] | undefined {
    if (properties) this.properties = readProperties(properties);
    return this.properties;
  }

  objectId(): string {
    return this.getRecord().objId || this.getId();
  }

  /** Where the label is centred. A missing coordinate is that of the object's middle. */
  labelPosition(): Partial<Point> {
    const { labelPosition } = this.getRecord();
    return labelPosition ? readPosition(labelPosition) : {};
  }

  /** Gets or sets the id of the label's figure. Null forgets it. */
  labels(id?: string | null): string | undefined {
    if (id !== undefined) this.labelId = id ?? undefined;
    return this.labelId;
  }

  /** Gets or replaces the themes. A new list, or null, also removes the color of `themeBgColor`. */
  themes(themes?: readonly ObjectTheme[] | null): readonly ObjectTheme[] | undefined {
    if (themes === undefined) return this.ownThemes;
    this.ownThemes = themes ?? undefined;
    this.background = undefined;
    this.dropDrawn();
    return this.ownThemes;
  }

  /** Gets or sets the color under the hatches, instead of that of the themes. */
  themeBgColor(color?: ColorValue | null): string | undefined {
    if (color === undefined) return this.background;
    this.background = color === null || color === '' ? undefined : colorToStr(color);
    this.dropDrawn();
    return this.background;
  }

  getCenterPoint(): Point {
    const { x, y } = this.circle ?? { x: 0, y: 0 };
    return { x, y };
  }

  getRadius(): number {
    return this.circle?.r ?? 0;
  }

  /** The whole disc can be hit, not only its edge. */
  getInternalRadius(): number {
    return 0;
  }

  override draw(options: DrawOptions): void {
    if (this.circle) this.drawDisc(options);
    else super.draw(options);
    if (!options.isSelection && !options.isHover) this.drawTheme();
  }

  drawTheme(): void {
    if (this.ownThemes?.length) drawObjectThemes(this.engine.canvas.buffCtx, this, this.ownThemes);
  }

  prepareThemeClip(ctx: CanvasRenderingContext2D): void {
    if (this.circle) ctx.arc(this.circle.x, this.circle.y, this.circle.r, 0, 2 * Math.PI);
    else this.addPath(ctx);
  }

  override onHover(): void {
    const { groupEditColor = HOVER_COLOR } = this.engine.config;
    const fillStyle = this.circle ? HOVERED_DISC_COLOR : colorToStr(groupEditColor);
    this.draw({ isHover: true, fillStyle, lineJoin: 'round' });
    if (this.circle) return;
    // The outlines of some rooms are left open by the converter.
    const { buffCtx } = this.engine.canvas;
    buffCtx.closePath();
    buffCtx.stroke();
  }

  /** Objects get a look of their own while they are themed, so they are never stroked together. */
  override getLineLook(): DrawParams | undefined {
    return undefined;
  }

  protected getRecord(): CafmObjectRecord {
    return this.figure as CafmObjectRecord;
  }

  private makeDisc(): void {
    const { minx, miny, w, h } = this.getBoundingBox();
    const [x, y, r] = [minx + w / 2, miny + h / 2, Math.max(w, h) / 2];
    this.circle = { x, y, r };
    this.pointType = 'circle';
    this.priorityHover = DISC_PRIORITY;
    this.initBoundingBox([
      { x: x - r, y: y - r },
      { x: x + r, y: y + r },
    ]);
  }

  private drawDisc({ isSelection, fillStyle }: DrawOptions): void {
    if (!isSelection && !fillStyle && !this.drawParams.filled) return;
    const ctx = this.engine.canvas.buffCtx;
    ctx.beginPath();
    this.prepareThemeClip(ctx);
    ctx.fillStyle = (!isSelection && fillStyle) || DISC_COLOR;
    ctx.fill();
  }
}
