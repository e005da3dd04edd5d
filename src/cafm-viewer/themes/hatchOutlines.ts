/** The corners of a polygon, clockwise on the screen, so that overlapping outlines of one path never cancel out. */
export type Outline = readonly (readonly [x: number, y: number])[];

/** The indexes of a grid that reaches one cell beyond a tile on each side, for marks that cross its edges. */
const AROUND = [-1, 0, 1, 2, 3, 4, 5];
const CELL = 6;
const STRIPE_WIDTH = 1.67;

/** The directions of slanted marks: from the lower left upwards, and from the upper left downwards. */
export const RISING = -1;
export const FALLING = 1;
type Slope = typeof RISING | typeof FALLING;

export const box = (x: number, y: number, w: number, h: number): Outline => [
  [x, y],
  [x + w, y],
  [x + w, y + h],
  [x, y + h],
];

/** Boxes at every combination of the given left and top edges. */
export const boxes = (lefts: readonly number[], tops: readonly number[], w: number, h: number): Outline[] =>
  tops.flatMap((y) => lefts.map((x) => box(x, y, w, h)));

/** Makes outlines into openings of a filled tile. */
export const openIn = (w: number, h: number, openings: readonly Outline[]): Outline[] => [
  box(0, 0, w, h).toReversed(),
  ...openings,
];

/** Boxes turned by 45 degrees, in each cell of a grid. The first one's middle is at (x, y). */
export function slantedBoxes(x: number, y: number, [length, width]: readonly [number, number], slope: Slope) {
  return AROUND.flatMap((column) => slantedColumn(x + CELL * column, y, [length, width], slope));
}

export function slantedColumn(x: number, y: number, [length, width]: readonly [number, number], slope: Slope) {
  const [along, across] = [length * Math.SQRT1_2 * 0.5, width * Math.SQRT1_2 * 0.5];
  const corner = (u: number, v: number, middle: number) =>
    [x + u * along - v * slope * across, middle + u * slope * along + v * across] as const;
  return AROUND.map((row): Outline => {
    const middle = y + CELL * row;
    return [corner(-1, -1, middle), corner(1, -1, middle), corner(1, 1, middle), corner(-1, 1, middle)];
  });
}

/** Parallel stripes across a square tile. The first one's left edge meets the tile's top at `start`. */
export function stripes(size: number, start: number, slope: Slope): Outline[] {
  const outlines: Outline[] = [];
  for (let left = start - size; left < 2 * size; left += CELL) {
    const right = left + STRIPE_WIDTH;
    const shift = slope * size;
    outlines.push([
      [left, 0],
      [right, 0],
      [right + shift, size],
      [left + shift, size],
    ]);
  }
  return outlines;
}

/** Zigzag bands across a square tile. The upper corners of the first one's upper edge are at `top`. */
export function zigzags(size: number, top: number): Outline[] {
  const xs = Array.from({ length: size / 3 + 1 }, (_, index) => 3 * index);
  return AROUND.map((row) => {
    const upper = xs.map((x) => [x, top + CELL * row + (x % CELL)] as const);
    return [...upper, ...upper.map(([x, y]) => [x, y + STRIPE_WIDTH] as const).toReversed()];
  });
}
