import { type ColorValue, colorToStr } from '~/drawing-core/engine/colorToStr';

export interface ThemeOptions {
  /** The name of a hatch. Without one, `foreground` fills the objects. */
  pattern?: string;
  /** The size of the hatch: 1 if not given. */
  scale?: number;
  foreground?: ColorValue | null;
  background?: ColorValue | null;
  /** The ids of figures. */
  objects?: readonly string[];
  /**
   * The share of the object's width that is filled, beside the shares of its other themes. If this key is present, even
   * without a value, the theme is added to those that the objects have. Otherwise it replaces them.
   */
  percentage?: number;
}

const toColor = (value: ColorValue | null | undefined) => colorToStr(value ?? 'transparent');

/** Keeps the marks of a tile, in another color. */
function paint(tile: HTMLCanvasElement, color: string): CanvasPattern {
  const ctx = tile.getContext('2d')!;
  ctx.globalCompositeOperation = 'source-in';
  ctx.fillStyle = color;
  ctx.fillRect(0, 0, tile.width, tile.height);
  return ctx.createPattern(tile, 'repeat')!;
}

/** A color or a hatch that fills objects. */
export class ObjectTheme {
  readonly percentage: number;
  private readonly foreground: string;
  private readonly background: string;
  private readonly hatch: CanvasPattern | undefined;

  constructor(options: ThemeOptions, tile: HTMLCanvasElement | undefined) {
    this.percentage = options.percentage || 0;
    this.foreground = toColor(options.foreground);
    this.background = toColor(options.background);
    this.hatch = tile && paint(tile, this.foreground);
  }

  /** Fills the current path. The context counts in pixels, from a point that is fixed to the drawing. */
  drawTheme(ctx: CanvasRenderingContext2D, background = this.background): void {
    ctx.fillStyle = this.hatch ? background : this.foreground;
    ctx.fill();
    if (!this.hatch) return;
    ctx.fillStyle = this.hatch;
    ctx.fill();
  }
}
