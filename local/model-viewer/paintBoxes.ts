import type { ModelBox } from './ModelBox.ts';

export interface Point {
  x: number;
  y: number;
  z: number;
}

export interface View {
  position: Point;
  target: Point;
}

interface Face {
  dbId: number;
  depth: number;
  lightness: number;
  outline: Path2D;
}

/** The corners of each side by their numbers, whose bits are the ends of the three edges. */
const SIDES: readonly [lightness: number, ...corners: number[]][] = [
  [62, 0, 1, 5, 4],
  [70, 2, 3, 7, 6],
  [66, 0, 2, 6, 4],
  [74, 1, 3, 7, 5],
  [54, 0, 1, 3, 2],
  [84, 4, 5, 7, 6],
];
const FOCUS = 1.4;
const UP: Point = { x: 0, y: 0, z: 1 };

const minus = (a: Point, b: Point): Point => ({ x: a.x - b.x, y: a.y - b.y, z: a.z - b.z });
const dot = (a: Point, b: Point): number => a.x * b.x + a.y * b.y + a.z * b.z;
const cross = (a: Point, b: Point): Point => ({
  x: a.y * b.z - a.z * b.y,
  y: a.z * b.x - a.x * b.z,
  z: a.x * b.y - a.y * b.x,
});
const unit = (a: Point): Point => {
  const length = Math.hypot(a.x, a.y, a.z) || 1;
  return { x: a.x / length, y: a.y / length, z: a.z / length };
};

function makeProjection({ position, target }: View, { width, height }: HTMLCanvasElement) {
  const forward = unit(minus(target, position));
  const right = unit(cross(forward, UP));
  const up = cross(right, forward);
  return (point: Point) => {
    const way = minus(point, position);
    const depth = Math.max(0.1, dot(way, forward));
    const scale = (FOCUS * Math.min(width, height)) / depth;
    return { x: width / 2 + dot(way, right) * scale, y: height / 2 - dot(way, up) * scale, depth };
  };
}

function cornersOf({ at: [x, y, z], size: [width, depth, height] }: ModelBox): Point[] {
  return Array.from({ length: 8 }, (_, corner) => ({
    x: x + (corner & 1 ? width : 0),
    y: y + (corner & 2 ? depth : 0),
    z: z + (corner & 4 ? height : 0),
  }));
}

/** Paints the boxes, the nearest last, and returns which one lies at a point of the canvas. */
export function paintBoxes(
  canvas: HTMLCanvasElement,
  boxes: readonly ModelBox[],
  view: View,
  highlighted: ReadonlySet<number>,
): (x: number, y: number) => number | undefined {
  const context = canvas.getContext('2d')!;
  const project = makeProjection(view, canvas);
  const faces = boxes.flatMap((box): Face[] => {
    const corners = cornersOf(box).map(project);
    return SIDES.map(([lightness, ...numbers]) => {
      const outline = new Path2D();
      for (const number of numbers) outline.lineTo(corners[number]!.x, corners[number]!.y);
      outline.closePath();
      const depth = numbers.reduce((sum, number) => sum + corners[number]!.depth, 0);
      return { dbId: box.dbId, depth, lightness, outline };
    });
  });
  faces.sort((a, b) => b.depth - a.depth);

  context.clearRect(0, 0, canvas.width, canvas.height);
  context.strokeStyle = 'hsl(210 20% 40%)';
  for (const { dbId, lightness, outline } of faces) {
    context.fillStyle = highlighted.has(dbId) ? `hsl(25 95% ${lightness - 15}%)` : `hsl(205 25% ${lightness}%)`;
    context.fill(outline);
    context.stroke(outline);
  }
  return (x, y) => faces.findLast(({ outline }) => context.isPointInPath(outline, x, y))?.dbId;
}
