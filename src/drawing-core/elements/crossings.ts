import type { Box } from '../parts/Box';
import { isPointInBox } from '../parts/Box';
import type { Point } from '../parts/FigureData';

/** Plain geometry of hit tests. */

/** Uses the even-odd rule. The last point is joined to the first. */
export function isPointInPolygon({ x, y }: Point, polygon: readonly Point[]): boolean {
  let isInside = false;
  for (const [index, end] of polygon.entries()) {
    const start = polygon.at(index - 1)!;
    const isAcross = start.y <= y !== end.y <= y;
    if (isAcross && x < ((start.x - end.x) * (y - end.y)) / (start.y - end.y) + end.x) isInside = !isInside;
  }
  return isInside;
}

/** Parallel lines never meet. */
function doSegmentsMeet(a: Point, b: Point, c: Point, d: Point): boolean {
  const cross = (b.x - a.x) * (d.y - c.y) - (b.y - a.y) * (d.x - c.x);
  if (!cross) return false;
  const onFirst = ((c.x - a.x) * (d.y - c.y) - (c.y - a.y) * (d.x - c.x)) / cross;
  const onSecond = ((c.x - a.x) * (b.y - a.y) - (c.y - a.y) * (b.x - a.x)) / cross;
  return onFirst >= 0 && onFirst <= 1 && onSecond >= 0 && onSecond <= 1;
}

/** The two diagonals, then the four edges. */
function getLines({ minx, miny, maxx, maxy }: Box): [Point, Point][] {
  const [topLeft, topRight] = [
    { x: minx, y: miny },
    { x: maxx, y: miny },
  ];
  const [bottomLeft, bottomRight] = [
    { x: minx, y: maxy },
    { x: maxx, y: maxy },
  ];
  return [
    [topLeft, bottomRight],
    [topRight, bottomLeft],
    [topLeft, topRight],
    [topRight, bottomRight],
    [bottomRight, bottomLeft],
    [bottomLeft, topLeft],
  ];
}

export const isSegmentInBox = (start: Point, end: Point, box: Box): boolean =>
  getLines(box).some((line) => doSegmentsMeet(start, end, ...line));

export const isPolylineInBox = (points: readonly Point[], box: Box): boolean =>
  (points.length > 0 && isPointInBox(points[0]!, box)) ||
  points.some((point, index) => index > 0 && isSegmentInBox(points[index - 1]!, point, box));

export function isCircleInBox(centre: Point, radius: number, box: Box): boolean {
  const dx = Math.abs(centre.x - (box.minx + box.maxx) / 2) - box.w / 2;
  const dy = Math.abs(centre.y - (box.miny + box.maxy) / 2) - box.h / 2;
  if (dx > radius || dy > radius) return false;
  return dx <= 0 || dy <= 0 || dx * dx + dy * dy <= radius * radius;
}

export const getCorners = ({ minx, miny, maxx, maxy }: Box): Point[] => [
  { x: minx, y: miny },
  { x: maxx, y: maxy },
  { x: minx, y: maxy },
  { x: maxx, y: miny },
];

/** Whether a diagonal (or, below, an edge) of `spanned` crosses `box`. */
export const isDiagonalInBox = (spanned: Box, box: Box): boolean =>
  getLines(spanned)
    .slice(0, 2)
    .some((line) => isSegmentInBox(...line, box));

export const isFrameInBox = (spanned: Box, box: Box): boolean =>
  getLines(spanned)
    .slice(2)
    .some((line) => isSegmentInBox(...line, box));
