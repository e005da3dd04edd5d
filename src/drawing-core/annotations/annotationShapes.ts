import { getDistance } from '../measure/getDistance';
import type { Point } from '../parts/FigureData';
import type { AnnotationShape, ShapePoints } from './AnnotationShape';
import { cloudShape } from './cloudShape';
import { FenpointToolsHelper } from './FenpointToolsHelper';

const ARROW_HEAD_PX = 10;
const ARROW_HEAD_ANGLE = Math.PI / 6;

function addLine(path: CanvasPath, from: Point, to: Point): void {
  path.moveTo(from.x, from.y);
  path.lineTo(to.x, to.y);
}

const getMiddle = (a: Point, b: Point): Point => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 });

/** The first two must be opposite corners: snapping derives the box from them. */
const getCorners = ([a, b]: ShapePoints): [Point, Point, Point, Point] => [
  a,
  b,
  { x: b.x, y: a.y },
  { x: a.x, y: b.y },
];

export const annotationShapes = {
  arrow: {
    pointType: 'line',
    addPath(path, points) {
      const [tail, head] = points;
      const length = FenpointToolsHelper.getScaledValue(points, ARROW_HEAD_PX);
      const direction = Math.atan2(head.y - tail.y, head.x - tail.x);
      addLine(path, tail, head);
      for (const angle of [direction - ARROW_HEAD_ANGLE, direction + ARROW_HEAD_ANGLE]) {
        addLine(path, head, { x: head.x - length * Math.cos(angle), y: head.y - length * Math.sin(angle) });
      }
    },
  },

  box: {
    pointType: 'box',
    getHelpPoints: getCorners,
    addPath: (path, [a, b]) => path.rect(a.x, a.y, b.x - a.x, b.y - a.y),
  },

  circle: {
    pointType: 'circle',
    getHelpPoints([centre, edge]) {
      const radius = getDistance(centre, edge);
      return [-radius, radius].map((by) => ({ x: centre.x + by, y: centre.y + by }));
    },
    addPath: (path, [centre, edge]) => path.arc(centre.x, centre.y, getDistance(centre, edge), 0, 2 * Math.PI),
  },

  cloud: cloudShape,

  cross: {
    pointType: 'cross',
    getHelpPoints: (points) => [...getCorners(points), getMiddle(points[0], points[1])],
    addPath(path, points) {
      const [a, b, c, d] = getCorners(points);
      addLine(path, a, b);
      addLine(path, c, d);
    },
  },

  line: { pointType: 'line', addPath: (path, [start, end]) => addLine(path, start, end) },

  /** Smoothed: the sampled points are the control points of the curve. */
  pen: {
    pointType: 'poly',
    addPath(path, [first, ...others]) {
      let last = first;
      path.moveTo(first.x, first.y);
      for (const point of others) {
        const middle = getMiddle(last, point);
        path.quadraticCurveTo(last.x, last.y, middle.x, middle.y);
        last = point;
      }
      path.lineTo(last.x, last.y);
    },
  },
} satisfies Record<string, AnnotationShape>;
