import type { PathComponent, Point } from '~/drawing-core/parts/FigureData';
import type { ObjectRecord } from '~/drawing-core/sheet/SheetManifest';
import type { Draft } from './Draft.ts';
import { type Color, type Layer, layers } from './layers.ts';

export type Spot = readonly [x: number, y: number];

/** How far the control points of a cubic curve lie out when it stands for a quarter of a circle. */
const KAPPA = 0.5523;
const HEAVY_NIBS = 3;

interface TextOptions {
  align?: 'left' | 'center' | 'right';
  isUpright?: boolean;
}

const corners = (x: number, y: number, w: number, h: number): Spot[] => [
  [x, y],
  [x + w, y],
  [x + w, y + h],
  [x, y + h],
  [x, y],
];

/** Draws on one layer, from an origin of its own. With `down` -1 its y runs upwards, so that a room can be mirrored. */
export class Pen {
  constructor(
    readonly draft: Draft,
    private readonly layer: Layer,
    private readonly origin = { x: 0, y: 0, down: 1 },
  ) {}

  on(layer: Layer): Pen {
    return new Pen(this.draft, layer, this.origin);
  }

  at(dx: number, dy: number, turn: 1 | -1 = 1): Pen {
    const { x, y, down } = this.origin;
    return new Pen(this.draft, this.layer, { x: x + dx, y: y + dy * down, down: down * turn });
  }

  line(...spots: Spot[]): void {
    this.path(this.through(spots));
  }

  rect(x: number, y: number, w: number, h: number): void {
    this.line(...corners(x, y, w, h));
  }

  fill(x: number, y: number, w: number, h: number, color?: Color): void {
    this.path(this.through(corners(x, y, w, h)), true, color);
  }

  /**
   * A rectangle of heavy lines. Lines of a sheet have no weight and fade as it gets smaller, so converters write heavy
   * ones as filled strips. They lie inside, so that the corners measure true.
   */
  heavyRect(x: number, y: number, w: number, h: number): void {
    const weight = HEAVY_NIBS * this.draft.nib;
    for (const side of [0, 1]) {
      this.fill(x, y + side * (h - weight), w, weight);
      this.fill(x + side * (w - weight), y, weight, h);
    }
  }

  /** One figure of many strokes, as converters write dashed lines. */
  dashed([x1, y1]: Spot, [x2, y2]: Spot, dash: number): void {
    const count = Math.ceil(Math.hypot(x2 - x1, y2 - y1) / dash);
    const along = (step: number): Spot => [x1 + ((x2 - x1) * step) / count, y1 + ((y2 - y1) * step) / count];
    this.path(Array.from({ length: count }, (_, step) => this.through([along(step), along(step + 0.75)])).flat());
  }

  /** A quarter of a circle from one point to another, bulging towards the corner between them. */
  arc(from: Spot, corner: Spot, to: Spot): void {
    this.path([...this.through([from]), this.bend(from, corner, to)]);
  }

  curve(from: Spot, control: Spot, to: Spot): void {
    this.path([...this.through([from]), { type: 'CURVE_TO', points: [this.place(control), this.place(to)] }]);
  }

  oval(x: number, y: number, rx: number, ry = rx, filling?: Color): void {
    const [left, top, right, bottom] = [x - rx, y - ry, x + rx, y + ry];
    const components = [
      ...this.through([[left, y]]),
      this.bend([left, y], [left, top], [x, top]),
      this.bend([x, top], [right, top], [right, y]),
      this.bend([right, y], [right, bottom], [x, bottom]),
      this.bend([x, bottom], [left, bottom], [left, y]),
    ];
    this.path(components, Boolean(filling), filling);
  }

  text(text: string, spot: Spot, size: number, { align = 'center', isUpright }: TextOptions = {}): void {
    const font = { name: 'Arial', size: this.toUnits(size), color: layers[this.layer].color };
    this.draft.add(this.layer, {
      text,
      position: this.place(spot),
      font: isUpright ? { ...font, rotation: -1.5708 } : font,
      align,
      baseline: 'middle',
    });
  }

  picture(path: string, content: string, [x, y]: Spot, w: number, h: number): void {
    const bounds = { 'left-top': this.place([x, y]), 'right-bottom': this.place([x + w, y + h]) };
    this.draft.pictures.set(path, content);
    this.draft.add(this.layer, { 'image-url': path, bounds });
  }

  /** A thing of the building, whose outline is not seen until it is hovered. */
  object(group: string, [x, y]: Spot, w: number, h: number, facts: Omit<ObjectRecord, 'components'>): void {
    const record = { ...facts, components: this.through(corners(x, y, w, h)) };
    this.draft.objects.push({ group, layer: this.layer, record });
  }

  private path(components: PathComponent[], filled = false, color: Color = layers[this.layer].color): void {
    this.draft.add(this.layer, { components, parameters: filled ? { color, filled } : { color } });
  }

  private through(spots: readonly Spot[]): PathComponent[] {
    return spots.map((spot, index) => ({ type: index ? 'LINE_TO' : 'MOVE_TO', point: this.place(spot) }));
  }

  private bend(from: Spot, [cornerX, cornerY]: Spot, to: Spot): PathComponent {
    const control = ([x, y]: Spot) => this.place([x + (cornerX - x) * KAPPA, y + (cornerY - y) * KAPPA]);
    return { type: 'CUBIC_CURVE_TO', points: [control(from), control(to), this.place(to)] };
  }

  private place([dx, dy]: Spot): Point {
    const { x, y, down } = this.origin;
    return { x: this.toUnits(x + dx), y: this.toUnits(y + dy * down) };
  }

  private toUnits(mm: number): number {
    return Math.round((100 * mm) / this.draft.mmPerUnit) / 100;
  }
}
