import type { AnnotationShape, ShapePoints } from './AnnotationShape';
import { FenpointToolsHelper } from './FenpointToolsHelper';

const SCALLOP_PX = 10;
/** A larger cloud, as a slip of the finger or another program may leave it, would take minutes to draw. */
const MOST_SCALLOPS = 10_000;

const { PI } = Math;

/**
 * Divides an edge into scallops. Returns the offsets of their centres, and the centre and angle of the last, partial
 * one.
 */
function divide(length: number, radius: number): { centres: number[]; rest: number; restAngle: number } {
  const count = Math.floor(length / (2 * radius));
  return {
    centres: Array.from({ length: count }, (_, index) => (2 * index + 1) * radius),
    rest: (2 * count + 1) * radius,
    restAngle: PI * (length / (2 * radius) - count),
  };
}

/** Whether a cloud is too large for its scallops, and drawn as a plain rectangle. */
export function isHugeCloud(points: ShapePoints): boolean {
  const [first, second] = points;
  const length = Math.max(Math.abs(second.x - first.x), Math.abs(second.y - first.y));
  return length > MOST_SCALLOPS * 2 * FenpointToolsHelper.getScaledValue(points, SCALLOP_PX);
}

/** A rectangle of scallops. */
export const cloudShape = {
  pointType: 'box',

  getHelpPoints(points) {
    const [first, second] = points;
    const radius = FenpointToolsHelper.getScaledValue(points, SCALLOP_PX);
    const shift = ({ x, y }: typeof first, by: number) => ({ x: x + by, y: y + by });
    return [first, second, shift(first, radius), shift(first, -radius), shift(second, -radius), shift(second, radius)];
  },

  addPath(path, points) {
    const [first, second] = points;
    const radius = FenpointToolsHelper.getScaledValue(points, SCALLOP_PX);
    const [left, right] = [Math.min(first.x, second.x), Math.max(first.x, second.x)];
    const [top, bottom] = [Math.min(first.y, second.y), Math.max(first.y, second.y)];
    if (isHugeCloud(points)) return path.rect(left, top, right - left, bottom - top);
    const across = divide(right - left, radius);
    const down = divide(bottom - top, radius);
    const arc = (x: number, y: number, from: number, to: number) => path.arc(x, y, radius, from, to);

    for (const centre of across.centres) arc(left + centre, top, PI, 0);
    arc(left + across.rest, top, PI, PI + across.restAngle);
    for (const centre of down.centres) arc(right, top + centre, 1.5 * PI, 0.5 * PI);
    arc(right, top + down.rest, 1.5 * PI, 1.5 * PI + down.restAngle);
    arc(left + across.rest, bottom, PI - across.restAngle, PI);
    for (const centre of across.centres.toReversed()) arc(left + centre, bottom, 0, PI);
    arc(left, top + down.rest, 1.5 * PI - down.restAngle, 1.5 * PI);
    for (const centre of down.centres.toReversed()) arc(left, top + centre, 0.5 * PI, 1.5 * PI);
  },
} satisfies AnnotationShape;
