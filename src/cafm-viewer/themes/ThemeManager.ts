import type { Engine } from '~/drawing-core/engine/Engine';
import { CafmObjectClass } from '../objects/CafmObjectClass';
import { HatchRegistry } from './HatchRegistry';
import { ObjectTheme, type ThemeOptions } from './ObjectTheme';

type Callback = () => void;

declare module '~/drawing-core/engine/Engine' {
  interface EngineComponents {
    themes?: ThemeManager;
  }
}

/** Gives themes to the objects of the drawing, which keep them. */
export class ThemeManager {
  readonly hatches: HatchRegistry;

  constructor(readonly engine: Engine) {
    this.hatches = new HatchRegistry(engine);
  }

  /** Calls `done` when the themes are on the screen, or `dropped` if the engine is stopped before. */
  setThemeObjects(options: readonly ThemeOptions[], done?: Callback, dropped?: Callback): void {
    if (!Array.isArray(options)) return done?.();
    for (const each of options as readonly ThemeOptions[]) this.addTheme(each);
    this.engine.drawing.draw(done, dropped);
  }

  /** Removes all themes from the objects with the given ids, or from every object. */
  removeThemesByObjects(ids?: readonly string[] | null, done?: Callback, dropped?: Callback): void {
    const { elements, drawing } = this.engine;
    const parts = Array.isArray(ids) ? this.find(ids as readonly string[]) : elements.getElements();
    for (const part of parts) if (part instanceof CafmObjectClass && part.themes()) part.themes(null);
    drawing.draw(done, dropped);
  }

  addTheme(options: ThemeOptions): ObjectTheme {
    const { pattern, scale = 1, objects } = options;
    const { density } = this.engine.canvas;
    const tile = pattern ? this.hatches.process(pattern, { scale: scale * density }) : undefined;
    const theme = new ObjectTheme(options, tile);
    const isAdded = 'percentage' in options;
    for (const part of this.find(Array.isArray(objects) ? (objects as readonly string[]) : [])) {
      part.themes(isAdded ? [...(part.themes() ?? []), theme] : [theme]);
    }
    return theme;
  }

  private find(ids: readonly string[]): CafmObjectClass[] {
    const parts = ids.map((id) => this.engine.elements.getElementById(id));
    return parts.filter((part) => part instanceof CafmObjectClass);
  }
}
