import type { Point } from './FigureData';

/** Turns a point about a centre, in the direction of `Canvases.rotateAroundPoint`. */
export function turnPoint({ x, y }: Point, angle: number, centre: Point): Point {
  const [dx, dy] = [x - centre.x, y - centre.y];
  const [sine, cosine] = [Math.sin(angle), Math.cos(angle)];
  return { x: centre.x + dx * cosine + dy * sine, y: centre.y - dx * sine + dy * cosine };
}
