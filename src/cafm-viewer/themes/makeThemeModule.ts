import type { Point } from '~/drawing-core/parts/FigureData';
import type { CafmObjectClass } from '../objects/CafmObjectClass';
import { drawObjectThemes } from './drawObjectThemes';
import type { ObjectTheme, ThemeOptions } from './ObjectTheme';
import type { ThemeManager } from './ThemeManager';

/** What hosts find under 'theme-module': they can add hatches, and make and draw themes by themselves. */
export function makeThemeModule(manager: ThemeManager): (name: string, value?: unknown) => unknown {
  const { hatches } = manager;
  const stored = new Map<string, unknown>([
    ['theme-as-method', hatches],
    ['theme-patterns-create', hatches.process.bind(hatches)],
    [
      'theme-patterns-fill',
      (origin: Point, ctx: CanvasRenderingContext2D, theme: ObjectTheme, background?: string) => {
        ctx.translate(origin.x, origin.y);
        theme.drawTheme(ctx, background);
        ctx.translate(-origin.x, -origin.y);
      },
    ],
    // A function, because an arrow function cannot be called with `new`.
    [
      'theme-class',
      function makeTheme(options: ThemeOptions) {
        return manager.addTheme(options);
      },
    ],
    [
      'object-theme-draw',
      function draw(this: CafmObjectClass, themes: readonly ObjectTheme[]) {
        drawObjectThemes(manager.engine.canvas.buffCtx, this, themes);
      },
    ],
  ]);
  return (name, value) => {
    if (value !== undefined && !stored.has(name)) stored.set(name, value);
    return stored.get(name);
  };
}
