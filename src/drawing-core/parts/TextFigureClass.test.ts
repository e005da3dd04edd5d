import { expect, test } from 'vitest';
import { startTestEngine } from '../testEngine.testing';
import type { TextFigureData } from './FigureData';
import { TextFigureClass } from './TextFigureClass';

const font = { name: 'Arial', size: 10 };

test.each<[string, Partial<TextFigureData>, (x: number) => number, (y: number) => number]>([
  ['on its line', {}, () => 0, (height) => -height / 1.5],
  ['by its middle', { baseline: 'middle', align: 'center' }, (width) => -width / 2, (height) => -height / 2],
  ['its own alignment before that of the font', { align: 'right', font: { ...font, align: 'left' } }, (width) => -width, (height) => -height / 1.5], // oxfmt-ignore
])('a text lies %s', (_, figure, left, top) => {
  const engine = startTestEngine();
  const part = new TextFigureClass(engine, { position: { x: 0, y: 0 }, text: 'Room', font, ...figure });
  const { minx, miny, w, h } = part.getBoundingBox();
  expect(minx).toBeCloseTo(left(w));
  expect(miny).toBeCloseTo(top(h));
  expect(w).toBeGreaterThan(h);
});

test('an empty text and a broken position leave the size of the sheet alone', () => {
  const engine = startTestEngine();
  const make = (x: number, text: string) => new TextFigureClass(engine, { position: { x, y: 50 }, text, font });
  make(0, '');
  expect(() => make(NaN, 'nowhere')).toThrow('without a size or a place');
  make(100, '');
  expect(engine.canvas.getModelWidth()).toBe(100);
  expect(engine.canvas.getModelHeight()).toBeLessThan(20);
});

test('a font whose name a canvas cannot read is drawn in another one, not in the one before', () => {
  const { texts } = startTestEngine();
  const widths = ['monospace', '2 "odd (name)'].map((name) => texts.measure({ name, size: 10 }, 'iiii').width);
  expect(widths[1]).toBeLessThan(widths[0]!);
});
