import { colorToStr } from '../engine/colorToStr';
import type { DrawParams } from './DrawOptions';
import type { PathFigureData } from './FigureData';

export interface FigureLook extends DrawParams {
  /** True for unfilled lines of one opaque color, which look the same whether stroked once or twice. */
  readonly isPlainLine: boolean;
}

type Parameters = PathFigureData['parameters'];

const OPAQUE = /^(#[\da-f]{3}|#[\da-f]{6}|rgb\([^/]*\)|[a-z]+)$/i;

function makeLook({ color, filled, 'line-join': lineJoin = 'miter' }: NonNullable<Parameters>): FigureLook {
  const style = color === undefined || color === null ? 'transparent' : colorToStr(color);
  return {
    filled: Boolean(filled),
    fillStyle: style,
    strokeStyle: style,
    lineJoin,
    isPlainLine: !filled && OPAQUE.test(style),
  };
}

function areEqual(a: Parameters, b: Parameters): boolean {
  if (a === b) return true;
  if (!a || !b || a.filled !== b.filled || a['line-join'] !== b['line-join']) return false;
  const { color } = a;
  const other = b.color;
  if (color === other) return true;
  if (typeof color !== 'object' || typeof other !== 'object' || !color || !other) return false;
  return color.length === other.length && color.every((value, index) => value === other[index]);
}

/**
 * Returns the same object for all figures of one look, so that the drawing can find joinable neighbours by identity.
 */
export class FigureLooks {
  private readonly looks = new Map<string, FigureLook>();
  private last: { parameters: Parameters; look: FigureLook } | undefined;

  get(parameters: Parameters): FigureLook {
    if (!this.last || !areEqual(this.last.parameters, parameters)) {
      this.last = { parameters, look: this.find(parameters) };
    }
    return this.last.look;
  }

  stop(): void {
    this.looks.clear();
    this.last = undefined;
  }

  private find(parameters: Parameters): FigureLook {
    const look = makeLook(parameters ?? {});
    const key = `${look.strokeStyle} ${look.filled} ${look.lineJoin}`;
    const known = this.looks.get(key);
    if (!known) this.looks.set(key, look);
    return known ?? look;
  }
}
