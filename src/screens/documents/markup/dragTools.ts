import Konva from 'konva';
import type { Mark } from './DrawQueue';
import { makeDragTool, type Point } from './MarkupTool';
import { reduceStroke } from './reduceStroke';

const HEAD_LENGTH = 50;
const HEAD_ANGLE = Math.PI / 6;

const flat = (points: readonly Point[]) => points.flatMap(({ x, y }) => [x, y]);
const toPoints = (values: readonly number[]): Point[] =>
  values.flatMap((x, index) => (index % 2 ? [] : [{ x, y: values[index + 1]! }]));

export const CircleTool = makeDragTool<Konva.Circle>({
  make: (config) => new Konva.Circle({ ...config, radius: 1 }),
  stretch: (circle, start, end) =>
    circle.setAttrs({ ...start, radius: Math.hypot(end.x - start.x, end.y - start.y) || 1 }),
});

export const RectangleTool = makeDragTool<Konva.Rect>({
  make: (config) => new Konva.Rect(config),
  stretch: (rectangle, start, end) =>
    rectangle.setAttrs({ ...start, width: end.x - start.x || 1, height: end.y - start.y || 1 }),
});

export const LineTool = makeDragTool<Konva.Line>({
  make: (config) => new Konva.Line(config),
  stretch: (line, start, end) => line.points(flat([start, end])),
});

/** Three strokes: a single polyline would have a spike at the tip. */
const makeArrow = (config: Konva.ShapeConfig) =>
  new Konva.Shape({
    ...config,
    sceneFunc(context, shape) {
      const { start, end, unit } = shape.getAttrs() as { start: Point; end: Point; unit: number };
      const length = HEAD_LENGTH * unit;
      const angle = Math.atan2(end.y - start.y, end.x - start.x);
      const corner = (turn: number) => ({
        x: end.x - length * Math.cos(angle + turn),
        y: end.y - length * Math.sin(angle + turn),
      });
      context.beginPath();
      for (const from of [start, corner(-HEAD_ANGLE), corner(HEAD_ANGLE)]) {
        context.moveTo(from.x, from.y);
        context.lineTo(end.x, end.y);
      }
      context.strokeShape(shape);
    },
  });

export const ArrowTool = makeDragTool<Konva.Shape>({
  make: makeArrow,
  stretch: (arrow, start, end) => arrow.setAttrs({ start, end }),
});

export const PenTool = makeDragTool<Konva.Line>({
  make: (config) => new Konva.Line({ ...config, points: [], lineCap: 'round', lineJoin: 'round' }),
  stretch(stroke, start, end) {
    const points = stroke.points();
    // A canvas draws no line without a length, and a tap writes a full stop.
    stroke.points([...(points.length ? points : [start.x - 0.1, start.y]), end.x, end.y]);
  },
  // The reduced line stays within a quarter of its width of the drawn one. Nobody sees that, and small letters stay
  // readable.
  finish: (stroke) => stroke.points(flat(reduceStroke(toPoints(stroke.points()), stroke.strokeWidth() / 4))),
});

/** Makes a mark from its JSON text, which lacks the function that draws an arrow. */
export function readMark(text: string): Mark {
  const { className, attrs } = JSON.parse(text) as { className: string; attrs: Konva.ShapeConfig };
  return className === 'Shape' ? makeArrow(attrs) : (Konva.Node.create({ className, attrs }) as Mark);
}
