import type { Point } from './FigureData';

/** A rectangle in units of the plan. An empty one has its minimum at Infinity and its maximum at -Infinity. */
export interface Box {
  minx: number;
  miny: number;
  maxx: number;
  maxy: number;
  w: number;
  h: number;
}

export const emptyBox = (): Box => ({ minx: Infinity, miny: Infinity, maxx: -Infinity, maxy: -Infinity, w: 0, h: 0 });

export function widenBox(box: Box, { x, y }: Point): void {
  if (x < box.minx) box.minx = x;
  if (x > box.maxx) box.maxx = x;
  if (y < box.miny) box.miny = y;
  if (y > box.maxy) box.maxy = y;
  box.w = box.maxx - box.minx;
  box.h = box.maxy - box.miny;
}

/** The smallest box that holds all of them. */
export function joinBoxes(boxes: readonly Box[]): Box {
  const joined = emptyBox();
  for (const { minx, miny, maxx, maxy } of boxes) {
    widenBox(joined, { x: minx, y: miny });
    widenBox(joined, { x: maxx, y: maxy });
  }
  return joined;
}

export const getBoxMiddle = ({ minx, miny, maxx, maxy }: Box): Point => ({
  x: (minx + maxx) / 2,
  y: (miny + maxy) / 2,
});

/** Touching edges count. */
export const areBoxesCrossing = (a: Box, b: Box): boolean =>
  b.maxx >= a.minx && a.maxx >= b.minx && b.maxy >= a.miny && a.maxy >= b.miny;

export const isBoxInBox = (inner: Box, outer: Box): boolean =>
  inner.minx >= outer.minx && inner.maxx <= outer.maxx && inner.miny >= outer.miny && inner.maxy <= outer.maxy;

export const isPointInBox = ({ x, y }: Point, box: Box): boolean =>
  x >= box.minx && x <= box.maxx && y >= box.miny && y <= box.maxy;
