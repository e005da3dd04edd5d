import type { TextFont } from './FigureData';

/** Widths grow evenly with the size, so one size is enough to measure and to draw all texts. */
const RULER_PX = 100;

type Size = Pick<TextFont, 'name' | 'size'>;

/** Builds a valid CSS font from any name. A canvas would ignore an invalid one, and keep the previous font. */
function toCss(name: string): string {
  const families = name.replace(/["']/g, '').split(',');
  const escaped = families.map((family) => family.trim().split(/\s+/).map(CSS.escape).join(' '));
  return `${RULER_PX}px ${escaped.join(', ') || 'sans-serif'}`;
}

/** Measures and draws texts whose size is given in units of the plan. */
export class TextRuler {
  private readonly ctx = new OffscreenCanvas(1, 1).getContext('2d')!;
  private readonly fonts = new Map<string, { css: string; height: number }>();
  private measured = '';

  /** The size of one line of text. */
  measure({ name, size }: Size, text: string): { width: number; height: number } {
    const { css, height } = this.getFont(name);
    if (this.measured !== css) this.ctx.font = this.measured = css;
    const ratio = size / RULER_PX;
    return { width: this.ctx.measureText(text).width * ratio, height: height * ratio };
  }

  /** Fills a text at (0, 0). The caller transforms the context beforehand, and restores it afterwards. */
  renderText(ctx: CanvasRenderingContext2D, { name, size }: Size, text: string): void {
    ctx.font = this.getFont(name).css;
    ctx.scale(size / RULER_PX, size / RULER_PX);
    ctx.fillText(text, 0, 0);
  }

  private getFont(name = ''): { css: string; height: number } {
    let font = this.fonts.get(name);
    if (!font) {
      this.ctx.font = this.measured = toCss(name);
      const { fontBoundingBoxAscent, fontBoundingBoxDescent } = this.ctx.measureText('');
      font = { css: this.measured, height: fontBoundingBoxAscent + fontBoundingBoxDescent };
      this.fonts.set(name, font);
    }
    return font;
  }
}
