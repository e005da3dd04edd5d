import { colorToStr } from '~/drawing-core/engine/colorToStr';
import { guid } from '~/drawing-core/engine/guid';
import { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { drawText } from '~/drawing-core/parts/drawText';
import type { PartData, Point, TextFigureData } from '~/drawing-core/parts/FigureData';
import type { PartParams } from '~/drawing-core/parts/PartClass';
import { CafmObjectClass } from './CafmObjectClass';
import type { LabelLine, LabelSpecification } from './LabelSpecification';

export interface LabelData extends PartData {
  /** The id of the figure that is labelled. */
  toFigId: string;
  data: LabelSpecification;
}

interface LabelText extends TextFigureData {
  /** The zoom from which the line is shown. */
  visibleScale: number;
  dimension: { w: number; h: number };
}

/** A label as hosts are told of it. */
export interface LabelStructure {
  background: string;
  /** In percent. */
  opacity: number;
  pos: Point;
  scale: number;
  texts: readonly LabelText[];
}

/** The width of the drawing for which the sizes of texts are given. */
const USUAL_WIDTH = 3025;

/** The lines of text on an object, over a common background. */
export class TextGroupClass extends BasePartClass<LabelData> {
  declare private structure: LabelStructure;
  /** Where the label's middle is if it was not moved, and the middle of the object. */
  declare private places: { usual: Point; middle: Point };
  /** The units of this drawing in one of the usual drawing. */
  declare private unit: number;

  override initBase(figure: LabelData, params: PartParams): void {
    super.initBase(figure, {
      ...params,
      hover: false,
      editing: true,
      scaling: true,
      layerGroup: CafmObjectClass.G_NAME,
    });
    this.pointType = 'box';
    this.places = this.findPlaces();
    const { canvas, loader } = this.engine;
    this.unit = (loader.getManifestData()?.info?.width || canvas.bbox.w || USUAL_WIDTH) / USUAL_WIDTH;
  }

  override init({ data }: LabelData): void {
    const { Lines = [], Position, Scale, Background, BackOpacity } = data;
    const { usual } = this.places;
    const [dx, dy] = Position ?? [0, 0];
    const middle = { x: usual.x + dx, y: usual.y + dy };
    const scale = Scale || 1;
    const texts = Lines.map((line) => this.makeText(line, scale * this.unit));
    let top = middle.y - texts.reduce((sum, { dimension }) => sum + dimension.h, 0) / 2;
    for (const text of texts) {
      text.position = { x: middle.x, y: top };
      top += text.dimension.h;
    }
    this.structure = {
      background: Background ? colorToStr(Background) : '#000',
      opacity: BackOpacity || 0,
      pos: Position ? { x: dx, y: dy } : middle,
      scale,
      texts,
    };
    this.initBoundingBox(
      texts.flatMap(({ position: { x, y }, dimension: { w, h } }) => [
        { x: x - w / 2, y },
        { x: x + w / 2, y: y + h },
      ]),
    );
  }

  getObjectId(): string {
    return this.figure.toFigId;
  }

  getStruct(): LabelStructure {
    return this.structure;
  }

  override draw(): void {
    const { minx, miny, w, h } = this.getBoundingBox();
    this.drawEditing(this.engine.canvas.buffCtx, minx, miny, w, h);
  }

  /** Draws the label into a box, in the units of the context. */
  drawEditing(ctx: CanvasRenderingContext2D, x: number, y: number, w: number, h: number): void {
    const { texts: ruler, scale } = this.engine;
    const { background, opacity, texts } = this.structure;
    const box = this.getBoundingBox();
    if (!box.w || !box.h) return;
    ctx.save();
    ctx.translate(x, y);
    ctx.scale(w / box.w, h / box.h);
    ctx.translate(-box.minx, -box.miny);
    ctx.fillStyle = background;
    ctx.globalAlpha = Math.min(1, opacity / 100);
    ctx.fillRect(box.minx, box.miny, box.w, box.h);
    ctx.globalAlpha = 1;
    for (const text of texts) {
      if (scale.val < text.visibleScale) continue;
      ctx.fillStyle = colorToStr(text.font.color || '#000');
      drawText(ctx, ruler, text);
    }
    ctx.restore();
  }

  /** Moves the label, and scales its texts. The corner is a point of the drawing, the size is in pixels. */
  setDimensions(x: number, y: number, w: number, h: number): void {
    const zoom = this.engine.scale.val;
    const middle = { x: x + w / zoom / 2, y: y + h / zoom / 2 };
    const { figure } = this;
    const { usual } = (this.places = this.findPlaces());
    const Scale = (this.structure.scale * w) / zoom / this.getBoundingBox().w;
    figure.data = { ...figure.data, Scale, Position: [middle.x - usual.x, middle.y - usual.y] };
    this.init(figure);
    // Hosts are always told the distance from the object's middle.
    this.structure.pos = { x: middle.x - this.places.middle.x, y: middle.y - this.places.middle.y };
  }

  /** A label whose object has gone stays where it is. */
  private findPlaces(): { usual: Point; middle: Point } {
    const object = this.engine.elements.getElementById(this.figure.toFigId);
    if (!(object instanceof CafmObjectClass)) {
      if (this.places) return this.places;
      throw new Error('a label without an object');
    }
    const { minx, miny, w, h } = object.getBoundingBox();
    const middle = { x: minx + w / 2, y: miny + h / 2 };
    const { x = middle.x, y = middle.y } = object.labelPosition();
    return { usual: { x, y }, middle };
  }

  private makeText({ Text = '', Font = '', Size, Color, VisibleAt }: LabelLine, factor: number): LabelText {
    const font = { name: Font, size: Number(Size) * factor || 0, color: Color };
    const { width: w, height: h } = this.engine.texts.measure(font, Text);
    return {
      id: guid(),
      name: 'object-label',
      align: 'center',
      baseline: 'top',
      visibleScale: Number(VisibleAt) / 100 || 0,
      position: { x: 0, y: 0 },
      dimension: { w, h },
      font,
      text: Text,
    };
  }
}
