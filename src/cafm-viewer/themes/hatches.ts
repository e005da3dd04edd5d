import {
  box,
  boxes,
  FALLING,
  openIn,
  type Outline,
  RISING,
  slantedBoxes,
  slantedColumn,
  stripes,
  zigzags,
} from './hatchOutlines';

/** Draws the opaque marks of a tile. Their color does not matter, since each theme gives its own. */
export type DrawTile = (ctx: CanvasRenderingContext2D, scale: number) => void;

interface Hatch {
  name: string;
  w: number;
  h: number;
  draw: DrawTile;
}

const BLACK = '#000000';
const GRAPHITE = '#282425';
const INK = '#231f20';

/** The length and the width of a slanted mark. */
const BRICK = [7.3, 3.06] as const;
const DASH = [5.43, 1.18] as const;

const every = (step: number, end: number, start = 0) =>
  Array.from({ length: Math.ceil((end - start) / step) }, (_, index) => start + step * index);

const transpose = (outlines: readonly Outline[]) =>
  outlines.map((outline): Outline => outline.map(([x, y]) => [y, x] as const).toReversed());

/** Lines of long and short dashes. Those that begin at `shifted` are moved on by 6 units. */
const dashes = (straight: readonly number[], shifted: readonly number[]) => [
  ...boxes([0, 17], straight, 7, 1),
  ...boxes([11, 28], straight, 2, 1),
  ...boxes([6, 23], shifted, 7, 1),
  ...boxes([0, 17], shifted, 2, 1),
];

/** Fills outlines, given in pixels at scale 1. */
function hatch(name: string, [w, h]: readonly [number, number], color: string, outlines: readonly Outline[]): Hatch {
  return {
    name,
    w,
    h,
    draw(ctx, scale) {
      ctx.save();
      ctx.scale(scale, scale);
      ctx.fillStyle = color;
      ctx.beginPath();
      for (const [first, ...others] of outlines) {
        ctx.moveTo(...first!);
        for (const point of others) ctx.lineTo(...point);
        ctx.closePath();
      }
      ctx.fill();
      ctx.restore();
    },
  };
}

const leftStripes = stripes(30, 4.25, RISING);
const rightStripes = stripes(30, 0, FALLING);

/** The hatches that themes know by name. Each tile can be repeated without a seam. */
export const hatches: readonly Hatch[] = [
  hatch('brick', [20, 16], BLACK, [
    ...boxes([0], [3, 7, 11, 15], 20, 1),
    ...boxes([4, 14], [0, 8], 1, 3),
    ...boxes([9, 19], [4, 12], 1, 3),
  ]),
  hatch('brickSlant', [30, 30], GRAPHITE, openIn(30, 30, slantedBoxes(2.4, 1.5, BRICK, RISING))),
  hatch('checkerboard', [32, 32], BLACK, [
    ...boxes(every(8, 32), every(8, 32), 4, 4),
    ...boxes(every(8, 32, 4), every(8, 32, 4), 4, 4),
  ]),
  hatch('diamond', [6, 6], INK, [
    [
      [3, 0],
      [6, 3],
      [3, 6],
      [0, 3],
    ],
  ]),
  hatch('dots', [28, 30], BLACK, [
    ...boxes(every(4, 28, 3), every(6, 30), 1, 1),
    ...boxes(every(4, 28), every(6, 30, 3), 1, 1),
  ]),
  hatch(
    'herringbone',
    [30, 30],
    GRAPHITE,
    openIn(30, 30, [
      ...[7.5, 19.5].flatMap((x) => slantedColumn(x, 0.6, BRICK, RISING)),
      // The first and the last column are next to each other in repeated tiles, and reach into one another's tile.
      ...[-4.5, 1.5, 13.5, 25.5, 31.5].flatMap((x) => slantedColumn(x, 3.6, BRICK, FALLING)),
    ]),
  ),
  hatch('horizontal', [30, 20], BLACK, boxes([0], every(5, 20), 30, 1)),
  hatch('horizontalDash', [34, 30], BLACK, dashes([0, 10, 20], [5, 15, 25])),
  hatch('leftSlant', [30, 30], INK, leftStripes),
  hatch('net', [30, 30], BLACK, [
    ...every(5, 30, 4).map((x) => box(x, 0, 1, 30)),
    ...every(5, 30, 4).map((y) => box(0, y, 30, 1)),
  ]),
  hatch('netSlant', [30, 30], INK, [...leftStripes, ...rightStripes]),
  hatch('rightSlant', [30, 30], INK, rightStripes),
  hatch('slantLeftDash', [30, 30], GRAPHITE, slantedBoxes(4.5, 0.6, DASH, RISING)),
  hatch('slantRightDash', [30, 30], GRAPHITE, slantedBoxes(1.5, 0.6, DASH, FALLING)),
  hatch('vertical', [20, 30], BLACK, boxes(every(5, 20), [0], 1, 30)),
  hatch('verticalDash', [30, 34], BLACK, transpose(dashes([5, 15, 25], [0, 10, 20]))),
  hatch('wave', [30, 30], INK, zigzags(30, 4.26)),
];
