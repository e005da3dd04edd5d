import { expect, test, vi } from 'vitest';
import { createEngine } from '~/drawing-core/engine/createEngine';
import { cafmProfile } from '../engine/cafmProfile';
import { HatchRegistry } from './HatchRegistry';

const registry = new HatchRegistry(createEngine(cafmProfile));

/** Large enough that partly covered pixels hardly count. */
const SCALE = 4;
/** Browsers round partly covered pixels of equal marks differently. A missing mark differs by more. */
const SMOOTHING = 40;

/** How much of a pixel is covered, from 0 to 255. Beyond its edges the tile is repeated. */
function read(name: string, scale: number) {
  const tile = registry.process(name, { scale })!;
  const { width, height } = tile;
  const { data } = tile.getContext('2d')!.getImageData(0, 0, width, height);
  const at = (x: number, y: number) => data[4 * ((y % height) * width + (x % width)) + 3]!;
  return { size: `${width} ${height}`, width, height, at };
}

/** Squares of the size of a pixel at scale 1, by their left top corners. */
const toPoints = (text: string) => text.split(', ').map((point) => point.split(' ').map(Number) as [number, number]);

const BRICKS = 25 * 7.3 * 3.06;
const DASHES = 25 * 5.43 * 1.18;
const STRIPES = 900 * (1.67 / 6);

/** `step` leads from a mark to an equal one, so that a seam between repeated tiles would show. */
test.each([
  { name: 'brick', size: '80 64', step: '5 4', area: 104, filled: '4 0, 9 4, 0 3', open: '4 4, 9 0, 19 0' },
  { name: 'brickSlant', size: '120 120', step: '6 6', area: 900 - BRICKS, filled: '5 4', open: '2 1, 4 29' },
  { name: 'checkerboard', size: '128 128', step: '4 4', area: 512, filled: '0 0, 7 7', open: '4 0, 0 4' },
  { name: 'diamond', size: '24 24', step: '6 6', area: 18, filled: '2 2, 3 3', open: '0 0, 5 5' },
  { name: 'dots', size: '112 120', step: '4 6', area: 70, filled: '3 0, 0 3', open: '0 0, 3 3' },
  {
    name: 'herringbone',
    size: '120 120',
    step: '0 6',
    area: 900 - BRICKS,
    filled: '4 0, 4 6',
    open: '7 0, 9 28, 1 3, 3 5',
  },
  { name: 'horizontal', size: '120 80', step: '1 5', area: 120, filled: '29 15', open: '0 1, 0 19' },
  {
    name: 'horizontalDash',
    size: '136 120',
    step: '17 10',
    area: 108,
    filled: '6 0, 12 0, 6 5, 1 5',
    open: '7 0, 5 5',
  },
  { name: 'leftSlant', size: '120 120', step: '6 0', area: STRIPES, filled: '4 0, 0 4', open: '0 0, 7 0' },
  { name: 'net', size: '120 120', step: '5 5', area: 324, filled: '4 0, 0 29', open: '0 0, 28 28' },
  { name: 'netSlant', size: '120 120', step: '6 6', area: 900 - 50 * 3.06 ** 2, filled: '4 0, 0 4, 1 0', open: '5 2' },
  { name: 'rightSlant', size: '120 120', step: '6 0', area: STRIPES, filled: '1 0, 29 28', open: '0 2, 4 0' },
  { name: 'slantLeftDash', size: '120 120', step: '6 6', area: DASHES, filled: '4 0, 5 29', open: '3 29, 1 3' },
  { name: 'slantRightDash', size: '120 120', step: '6 6', area: DASHES, filled: '1 0, 0 29', open: '2 29, 4 3' },
  { name: 'vertical', size: '80 120', step: '5 1', area: 120, filled: '15 29', open: '1 0, 19 0' },
  { name: 'verticalDash', size: '120 136', step: '10 17', area: 108, filled: '5 6, 5 12, 0 6, 0 1', open: '5 7, 0 5' },
  { name: 'wave', size: '120 120', step: '6 6', area: STRIPES, filled: '0 5, 3 7', open: '0 2, 3 5' },
])('$name: its marks, which go on in the next tile', ({ name, step, area, filled, open, ...expected }) => {
  const { size, width, height, at } = read(name, SCALE);
  expect(size).toBe(expected.size);
  const [[stepX, stepY]] = toPoints(step) as [[number, number]];
  let covered = 0;
  let broken = 0;
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      covered += at(x, y) / 255 / SCALE ** 2;
      if (Math.abs(at(x, y) - at(x + stepX * SCALE, y + stepY * SCALE)) > SMOOTHING) broken++;
    }
  }
  expect(broken).toBe(0);
  expect(Math.abs(covered / area - 1)).toBeLessThan(0.02);
  const isFilled = ([x, y]: [number, number]) => at((x + 0.5) * SCALE, (y + 0.5) * SCALE) > 127;
  expect(toPoints(filled).filter((point) => !isFilled(point))).toEqual([]);
  expect(toPoints(open).filter(isFilled)).toEqual([]);
});

test('a tile has whole pixels, and one smaller than a pixel is none; names are exact', () => {
  expect(read('brick', 0.3).size).toBe('6 4');
  const missing = [registry.process('diamond', { scale: 0.1 }), registry.process('Brick', { scale: 1 })];
  expect(missing).toEqual([undefined, undefined]);
});

test('a name keeps its first pattern', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  registry.addPattern('net', 1, 1, () => {});
  expect(read('net', 1).size).toBe('30 30');
  expect(error).toHaveBeenCalledTimes(1);
  error.mockRestore();
});
