import type { TextFigureData } from './FigureData';
import type { TextRuler } from './TextRuler';

/** Where and how to draw a text other than its record says. */
export interface TextOverrides {
  x?: number;
  y?: number;
  scaleValX?: number;
  scaleValY?: number;
}

type TextArguments = [ruler: TextRuler, figure: TextFigureData, fallbackText?: string, overrides?: TextOverrides];

/** Converted sheets give the stretch of their glyphs a little too narrow on either side of 1. */
const getStretch = (scale: number | undefined) => (!scale || scale === 1 ? 1 : scale * (scale > 1 ? 1.1 : 0.9));

/** Draws the text of a record on any context, in units of the plan and the context's fill color. */
export function drawText(ctx: CanvasRenderingContext2D, ...text: TextArguments): void {
  ctx.save();
  placeText(ctx, ...text);
  ctx.restore();
}

/** Leaves the context's transform and text settings changed: saving them would take longer than the text. */
export function placeText(
  ctx: CanvasRenderingContext2D,
  ...[ruler, figure, fallbackText = '', overrides = {}]: TextArguments
): void {
  const { position, text, font, align = font.align, baseline } = figure;
  const { x = position.x, y = position.y, scaleValX, scaleValY } = overrides;
  ctx.translate(x, y);
  if (scaleValX && scaleValY) ctx.scale(scaleValX, scaleValY);
  if (font.rotation) ctx.rotate(font.rotation);
  const stretch = getStretch(font['width-scale']);
  if (stretch !== 1) ctx.scale(stretch, 1);
  ctx.textAlign = align ?? 'start';
  ctx.textBaseline = baseline ?? 'alphabetic';
  ruler.fill(ctx, font, text || fallbackText);
}
