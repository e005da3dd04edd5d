import { expect, test, vi } from 'vitest';
import { FenpointAnnotationCircleClass } from '../annotations/shapeParts';
import { startTestEngine } from '../testEngine.testing';

test.each([
  [1_234_567.891, 'mm', 'mm', '1 234 567.89'],
  [1234.5, 'mm', 'mm', '1 234.50'],
  [3.05, 'mm', 'mm', '3.05'],
  [0.57, 'mm', 'mm', '0.57'],
  [0.999, 'mm', 'mm', '0.99'],
  [12_345_678_901.239, 'mm', 'mm', '12 345 678 901.23'],
  [7, 'mm', 'mm', '7'],
  [2500, 'mm', 'm', '2.50'],
  [10, 'in', 'cm', '25.40'],
  [1, 'miles', 'feet', '5 280'],
  [2500, 'toString', 'm', '2.50'],
])('%d %s in %s reads %s', (value, planUnit, displayUnit, text) => {
  expect(startTestEngine().api.measureScale(1, planUnit, displayUnit).parseNumber(value)).toBe(text);
});

test('only a number changes the scale, and only for the sheet in view', () => {
  const { api } = startTestEngine();
  api.measureScale('2.5', 'cm', 'm');
  for (const scale of [0, 'wide', undefined]) {
    expect(api.measureScale(scale, 'km', 'km')).toMatchObject({ val: 2.5, type: 'cm', view: 'm' });
  }
  api.stop();
  expect(api.measureScale(3, 'km', 'km')).toMatchObject({ val: 1, type: 'mm', view: 'mm' });
});

function watchLabels() {
  const engine = startTestEngine();
  const ctx = engine.canvas.buffCtx;
  const texts = vi.spyOn(ctx, 'fillText');
  const boxes: { width: number; isUpright: boolean }[] = [];
  vi.spyOn(ctx, 'fillRect').mockImplementation((_x, _y, width) => {
    const { a } = ctx.getTransform();
    boxes.push({ width: Math.round(width * a), isUpright: a > 0 });
  });
  return { engine, ctx, boxes, read: () => texts.mock.calls.map(([text]) => text) };
}

test('a label is upright, no longer than its segment, and exact far from the origin and at any zoom', () => {
  const { engine, ctx, boxes, read } = watchLabels();
  engine.labels.drawLineMeasure(ctx, { x: 20, y: 0 }, { x: 0, y: 0 });
  engine.labels.drawLineMeasure(ctx, { x: 65_436.4, y: 0 }, { x: 65_536.4, y: 0 });
  expect(boxes[0]).toEqual({ width: 20, isUpright: true });
  engine.api.measureScale(15);
  engine.labels.drawLineMeasure(ctx, { x: 0, y: 0 }, { x: 50, y: 0 }, 0.15);
  expect(read()).toEqual(['20mm', '100mm', '5 000mm']);
});

test('a circle tells its radius and its area in the unit of the labels', () => {
  const { engine, read } = watchLabels();
  engine.api.measureScale(20, 'mm', 'm');
  new FenpointAnnotationCircleClass(engine, {
    points: [
      { x: 0, y: 0 },
      { x: 60, y: 80 },
    ],
  }).onHoverMea();
  expect(read()).toEqual(['2m', '12.56m²']);
});
