import type { PathFigureData } from './FigureData';

/** The commands of paths by their numbers in a pack, with how many points each takes. */
export const PATH_COMMANDS = [
  ['MOVE_TO', 1],
  ['LINE_TO', 1],
  ['CURVE_TO', 2],
  ['CUBIC_CURVE_TO', 3],
] as const;

/** Many paths in a few arrays of numbers, which pass between threads without a copy. */
export interface PathPack {
  readonly commands: Uint8Array;
  /** x and y of every point. */
  readonly points: Float64Array;
  /** Two numbers per path: its start in `commands` and in `points`. A last pair marks the end of the last path. */
  readonly starts: Uint32Array;
  /** For each path: minx, miny, maxx, maxy. */
  readonly boxes: Float64Array;
  /** For each path: which of `looks` it has. */
  readonly lookNumbers: Uint32Array;
  readonly looks: readonly PathFigureData['parameters'][];
  readonly ids: ReadonlyMap<number, string>;
}
