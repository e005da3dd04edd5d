import { type Box, emptyBox, widenBox } from './Box';
import type { Point } from './FigureData';

/** Turns points about the middle of a box, in the direction of `Canvases.rotateAroundPoint`. */
export function turnPoints(points: readonly Point[], angle: number, { minx, miny, maxx, maxy }: Box): Point[] {
  const [middleX, middleY] = [(minx + maxx) / 2, (miny + maxy) / 2];
  const [sine, cosine] = [Math.sin(angle), Math.cos(angle)];
  return points.map(({ x, y }) => {
    const [dx, dy] = [x - middleX, y - middleY];
    return { x: middleX + dx * cosine + dy * sine, y: middleY - dx * sine + dy * cosine };
  });
}

export function boxAround(points: readonly Point[]): Box {
  const box = emptyBox();
  for (const point of points) widenBox(box, point);
  return box;
}
