import type { Point } from './MarkupTool';

/** The distance of `point` from the line through `a` and `b`. */
function distanceFromLine(point: Point, a: Point, b: Point): number {
  const [across, down] = [b.x - a.x, b.y - a.y];
  const length = Math.hypot(across, down);
  if (!length) return Math.hypot(point.x - a.x, point.y - a.y);
  return Math.abs(across * (a.y - point.y) - down * (a.x - point.x)) / length;
}

/**
 * Whether a step goes on in the direction from `a` to `b`, and not back over what is drawn, as in the stem of a "p".
 */
const goesOn = (from: Point, to: Point, a: Point, b: Point) =>
  (to.x - from.x) * (b.x - a.x) + (to.y - from.y) * (b.y - a.y) >= 0;

/**
 * Drops the points of a stroke that lie near the direction in which it was going (Reumann–Witkam). The first and the
 * last point stay, and so does each at which it turns back.
 */
export function reduceStroke(points: readonly Point[], tolerance: number): Point[] {
  if (points.length < 3) return [...points];
  const kept = [points[0]!];
  let start = points[0]!;
  let next = points[1]!;
  for (let index = 2; index < points.length; index++) {
    const point = points[index]!;
    const last = points[index - 1]!;
    if (distanceFromLine(point, start, next) <= tolerance && goesOn(last, point, start, next)) continue;
    start = last;
    next = point;
    kept.push(start);
  }
  return [...kept, points.at(-1)!];
}
