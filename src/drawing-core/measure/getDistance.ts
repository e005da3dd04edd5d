import type { Point } from '../parts/FigureData';

/** Far from the origin the last digits are noise, which would make a length of 100 read 99.99. */
const SURE_DIGITS = 11;

export const getDistance = (a: Point, b: Point): number =>
  Number(Math.hypot(b.x - a.x, b.y - a.y).toPrecision(SURE_DIGITS));
