import { expect, test } from 'vitest';
import { BasePartClass } from '../parts/BasePartClass';
import type { PartData, Point } from '../parts/FigureData';
import { startTestEngine } from '../testEngine.testing';
import type { Clip } from './Clip';

interface Shape extends PartData {
  type: string;
  points: Point[];
  radius?: number;
}

class ShapePart extends BasePartClass<Shape> {
  override init({ type, points }: Shape): void {
    this.pointType = type;
    this.initBoundingBox(points);
  }

  getCenterPoint = () => ({ x: 50, y: 50 });
  getRadius = () => 50;
  getInternalRadius = () => this.figure.radius ?? 0;
}

const SQUARE = [
  { x: 0, y: 0 },
  { x: 100, y: 100 },
];
const TRIANGLE = [
  { x: 0, y: 0 },
  { x: 100, y: 0 },
  { x: 0, y: 100 },
];

const around = (x: number, y: number, reach = 3, isSinglePoint?: boolean): Clip => {
  const box = { minx: x - reach, miny: y - reach, maxx: x + reach, maxy: y + reach, w: 2 * reach, h: 2 * reach };
  return { ...box, x, y, isSinglePoint };
};

test.each<[string, string, Shape, Clip, boolean]>([
  ['a tap in a polygon', 'in-selection-box', { type: 'poly', points: TRIANGLE }, around(20, 20), true],
  ['a tap in its box only', 'in-selection-box', { type: 'poly', points: TRIANGLE }, around(80, 80), false],
  ['a tap in the box of a line', 'in-selection-box', { type: 'line', points: SQUARE }, around(80, 20), true],
  ['a tap in the corner of a circle', 'in-selection-box', { type: 'circle', points: SQUARE }, around(5, 5), false],
  ['an area around all', 'in-selection-box', { type: 'poly', points: SQUARE }, around(50, 50, 60, false), true],
  ['an area across', 'in-selection-box', { type: 'poly', points: SQUARE }, around(50, 50, 40, false), false],
  ['a clip on a line', 'in-near-point', { type: 'line', points: SQUARE }, around(50, 50), true],
  ['a clip beside it', 'in-near-point', { type: 'line', points: SQUARE }, around(80, 20), false],
  ['a clip on the other diagonal of a cross', 'in-near-point', { type: 'cross', points: SQUARE }, around(80, 20), true],
  ['a clip within a frame', 'in-near-point', { type: 'box', points: SQUARE }, around(50, 50), false],
  ['a clip on its edge', 'in-near-point', { type: 'box', points: SQUARE }, around(100, 50), true],
  ['a clip in a ring', 'in-near-point', { type: 'circle', points: SQUARE, radius: 40 }, around(50, 50), false],
  ['a clip on the ring', 'in-near-point', { type: 'circle', points: SQUARE, radius: 40 }, around(95, 50), true],
])('%s', (_, selectionDetectType, shape, clip, isHit) => {
  const engine = startTestEngine({ selectionDetectType });
  const part = new ShapePart(engine, shape, { drawSelection: true });
  expect(part.inSelectionArea(clip)).toBe(isHit);
});

test.each([
  ['the middle of a circle draws from near', 'circle', around(51, 50, 60), { x: 50, y: 50 }],
  ['its line from farther', 'circle', around(90, 50, 60), { x: 100, y: 50 }],
  ['a box offers its four corners', 'box', around(90, 10, 60), { x: 100, y: 0 }],
  ['other figures their points', 'poly', around(90, 10, 60), { x: 100, y: 100 }],
])('%s', (_, type, clip, point) => {
  const engine = startTestEngine();
  const part = new ShapePart(engine, { type, points: SQUARE });
  expect(engine.crossing.getNearestPoint(part, clip)).toMatchObject(point);
});
