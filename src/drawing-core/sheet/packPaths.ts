import isEqual from 'fast-deep-equal';
import { emptyBox, widenBox } from '../parts/Box';
import type { PathComponent, PathFigureData, Point } from '../parts/FigureData';
import { PATH_COMMANDS, type PathPack } from '../parts/PathPack';
import { getFigureLists } from './getFigureLists';

const PACKED_KEYS = new Set(['id', 'components', 'parameters']);
const NUMBERS = new Map<unknown, number>(PATH_COMMANDS.map(([type], number) => [type, number]));

const isPoint = (point: Point | undefined) => typeof point?.x === 'number' && typeof point.y === 'number';

function isSound(component: PathComponent | null): boolean {
  const count = PATH_COMMANDS[NUMBERS.get(component?.type) ?? -1]?.[1];
  if (!count) return false;
  const { point, points } = component as { point?: Point; points?: Point[] };
  return count === 1 ? isPoint(point) : Array.isArray(points) && points.length === count && points.every(isPoint);
}

/** Only ordinary, valid paths are packed. Anything else stays a record, for the part classes to accept or reject. */
function isPlainPath(figure: unknown): figure is PathFigureData {
  const components = (figure as PathFigureData | null)?.components as PathComponent[] | undefined;
  if (!Array.isArray(components) || components[0]?.type !== 'MOVE_TO') return false;
  for (const key in figure as object) if (!PACKED_KEYS.has(key)) return false;
  return components.every(isSound);
}

/**
 * Moves the plain paths of a chunk's records into a pack. Each is replaced by `undefined`, which JSON cannot contain.
 */
export function packPaths(records: unknown): PathPack {
  const [commands, points, starts, boxes, lookNumbers]: [number[], number[], number[], number[], number[]] = [
    [],
    [],
    [0, 0],
    [],
    [],
  ];
  const looks: PathFigureData['parameters'][] = [];
  const numbersOfLooks = new Map<string, number>();
  const ids = new Map<number, string>();

  function findLook(parameters: PathFigureData['parameters']): number {
    // Neighbours usually have the same look, and comparing is faster than `JSON.stringify`.
    const last = lookNumbers.at(-1);
    if (last !== undefined && isEqual(looks[last], parameters)) return last;
    const key = JSON.stringify(parameters);
    if (!numbersOfLooks.has(key)) numbersOfLooks.set(key, looks.push(parameters) - 1);
    return numbersOfLooks.get(key)!;
  }

  function pack({ id, components, parameters }: PathFigureData): void {
    const box = emptyBox();
    const take = (point: Point) => {
      points.push(point.x, point.y);
      widenBox(box, point);
    };
    for (const component of components) {
      commands.push(NUMBERS.get(component.type)!);
      if (component.type === 'MOVE_TO' || component.type === 'LINE_TO') take(component.point);
      else (component as { points: readonly Point[] }).points.forEach(take);
    }
    if (id) ids.set(lookNumbers.length, id);
    lookNumbers.push(findLook(parameters));
    starts.push(commands.length, points.length);
    boxes.push(box.minx, box.miny, box.maxx, box.maxy);
  }

  for (const figures of getFigureLists(records)) {
    for (const [index, figure] of figures.entries()) {
      if (!isPlainPath(figure)) continue;
      pack(figure);
      figures[index] = undefined;
    }
  }
  return {
    commands: new Uint8Array(commands),
    points: new Float64Array(points),
    starts: new Uint32Array(starts),
    boxes: new Float64Array(boxes),
    lookNumbers: new Uint32Array(lookNumbers),
    looks,
    ids,
  };
}
