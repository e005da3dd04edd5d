import { type Box, emptyBox, widenBox } from './Box';
import type { Point } from './FigureData';
import { turnPoint } from './turnPoint';

/** Turns points about the middle of a box. */
export function turnPoints(points: readonly Point[], angle: number, { minx, miny, maxx, maxy }: Box): Point[] {
  const middle = { x: (minx + maxx) / 2, y: (miny + maxy) / 2 };
  return points.map((point) => turnPoint(point, angle, middle));
}

export function boxAround(points: readonly Point[]): Box {
  const box = emptyBox();
  for (const point of points) widenBox(box, point);
  return box;
}
