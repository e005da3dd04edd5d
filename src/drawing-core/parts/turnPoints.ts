import { type Box, emptyBox, getBoxMiddle, widenBox } from './Box';
import type { Point } from './FigureData';
import { turnPoint } from './turnPoint';

/** Turns points about the middle of a box. */
export function turnPoints(points: readonly Point[], angle: number, box: Box): Point[] {
  const middle = getBoxMiddle(box);
  return points.map((point) => turnPoint(point, angle, middle));
}

export function boxAround(points: readonly Point[]): Box {
  const box = emptyBox();
  for (const point of points) widenBox(box, point);
  return box;
}
