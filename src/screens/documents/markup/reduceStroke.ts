export interface Point {
  x: number;
  y: number;
}

/** The distance of `point` from the line through `a` and `b`. */
function distanceFromLine(point: Point, a: Point, b: Point): number {
  const [across, down] = [b.x - a.x, b.y - a.y];
  const length = Math.hypot(across, down);
  if (!length) return Math.hypot(point.x - a.x, point.y - a.y);
  return Math.abs(across * (a.y - point.y) - down * (a.x - point.x)) / length;
}

/**
 * Drops the points of a stroke that lie near the direction in which it was going (Reumann–Witkam). The first and the last
 * point stay.
 */
export function reduceStroke(points: readonly Point[], tolerance: number): Point[] {
  if (points.length < 3) return [...points];
  const kept = [points[0]!];
  let start = points[0]!;
  let next = points[1]!;
  for (let index = 2; index < points.length; index++) {
    const point = points[index]!;
    if (distanceFromLine(point, start, next) <= tolerance) continue;
    start = points[index - 1]!;
    next = point;
    kept.push(start);
  }
  return [...kept, points.at(-1)!];
}
