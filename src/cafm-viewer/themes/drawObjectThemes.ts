import type { Box } from '~/drawing-core/parts/Box';
import type { ObjectTheme } from './ObjectTheme';

interface ThemedObject {
  getBoundingBox(): Box;
  /** Adds the outline to the current path, in units of the drawing. */
  prepareThemeClip(ctx: CanvasRenderingContext2D): void;
  themeBgColor(): string | undefined;
}

/** Fills an object with its themes: those with a percentage side by side, the others over its whole area. */
export function drawObjectThemes(
  ctx: CanvasRenderingContext2D,
  object: ThemedObject,
  themes: readonly ObjectTheme[],
): void {
  ctx.save();
  ctx.beginPath();
  object.prepareThemeClip(ctx);
  // Whole pixels from the drawing's origin: hatches keep their size at every zoom, and go on from one tile to the next.
  const { a: zoom, e: left, f: top } = ctx.getTransform();
  ctx.setTransform(1, 0, 0, 1, Math.round(left), Math.round(top));
  // Filling the outline is much faster than clipping to it, which only bands need.
  const hasBands = themes.some(({ percentage }) => percentage);
  if (hasBands) ctx.clip();

  const { minx, miny, w, h } = object.getBoundingBox();
  const toEdge = (share: number) => Math.round((minx + (w * share) / 100) * zoom);
  let filled = 0;
  for (const theme of themes) {
    const [from, to] = theme.percentage ? [filled, (filled += theme.percentage)] : [0, 100];
    if (hasBands) {
      ctx.beginPath();
      ctx.rect(toEdge(from), Math.floor(miny * zoom), toEdge(to) - toEdge(from), Math.ceil(h * zoom) + 1);
    }
    theme.drawTheme(ctx, object.themeBgColor());
  }
  ctx.restore();
}
