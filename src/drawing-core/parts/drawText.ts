import type { TextFigureData } from './FigureData';
import type { TextRuler } from './TextRuler';

/** Overrides the position and scale of a text's record. */
export interface TextOverrides {
  x?: number;
  y?: number;
  scaleValX?: number;
  scaleValY?: number;
}

type TextArguments = [ruler: TextRuler, figure: TextFigureData, fallbackText?: string, overrides?: TextOverrides];

/** The first is the default. */
const ALIGNS = ['start', 'left', 'center', 'right', 'end'] as const;
const BASELINES = ['alphabetic', 'middle', 'top', 'bottom', 'hanging', 'ideographic'] as const;

const oneOf = <Value>(known: readonly Value[], value: Value | undefined) =>
  known.includes(value!) ? value! : known[0]!;

/** Converted sheets understate how far glyphs are stretched or squeezed, so the factor is exaggerated by 10%. */
const getStretch = (scale: number | undefined) => (!scale || scale === 1 ? 1 : scale * (scale > 1 ? 1.1 : 0.9));

export const getAlignValue = ({ align, font }: TextFigureData): CanvasTextAlign | undefined => align || font.align;

/** Draws the text of a record on any context, in units of the plan and the context's fill color. */
export function drawText(ctx: CanvasRenderingContext2D, ...text: TextArguments): void {
  ctx.save();
  placeText(ctx, ...text);
  ctx.restore();
}

/** Like `drawText`, but leaves the context changed: saving and restoring it would take longer than drawing the text. */
export function placeText(
  ctx: CanvasRenderingContext2D,
  ...[ruler, figure, fallbackText = '', overrides = {}]: TextArguments
): void {
  const { position, text, font, baseline } = figure;
  const { x = position.x, y = position.y, scaleValX, scaleValY } = overrides;
  ctx.translate(x, y);
  if (scaleValX && scaleValY) ctx.scale(scaleValX, scaleValY);
  if (font.rotation) ctx.rotate(font.rotation);
  const stretch = getStretch(font['width-scale']);
  if (stretch !== 1) ctx.scale(stretch, 1);
  // A context ignores an unknown value, and would keep that of the previous text.
  ctx.textAlign = oneOf(ALIGNS, getAlignValue(figure));
  ctx.textBaseline = oneOf(BASELINES, baseline);
  ruler.renderText(ctx, font, text || fallbackText);
}
